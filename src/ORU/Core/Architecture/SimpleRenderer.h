// Things that are shown or hidden as a whole, and a plain area with four free corners.
#pragma once

#include <array>

#include "app/CustomComponent.h"
#include "runtime/render/Renderer.h"

namespace varnholt::ORU::Core::Architecture {

class ISimpleRenderer {
public:
    virtual ~ISimpleRenderer() = default;
    virtual bool IsInitialized() const = 0;
    virtual bool Visible() const = 0;
    virtual bool SelfVisible() const = 0;
    virtual void SelfVisible(bool visible) = 0;
    virtual void Initialize() = 0;
};

// Shows and hides its object.
class SimpleRenderer : public Component, public ISimpleRenderer {
public:
    bool selfVisible = true;

    bool IsInitialized() const override { return initialized; }
    bool Visible() const override { return object().IsActive(); }
    bool SelfVisible() const override { return selfVisible; }
    void SelfVisible(bool visible) override;
    void Initialize() override;

protected:
    virtual void OnInitialize() {}

private:
    bool initialized = false;
};

// Painted in its colour, whatever shape its corners make.
class SkewRectangle : public Renderer {
public:
    Vector3 v0{-1, 1}, v1{1, 1}, v2{1, -1}, v3{-1, -1};  // from the top left, clockwise

    std::array<Vector3, 6> GetVerticesArray() const { return {v0, v1, v2, v0, v2, v3}; }  // two triangles
    void Draw(Painter& painter) override;
};

}  // namespace varnholt::ORU::Core::Architecture
