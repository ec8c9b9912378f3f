#pragma once

namespace varnholt {

// The base of plain tables and services: made on first use, kept for the process.
template <class T>
class Singleton {
public:
    static T& Instance() {
        static T* instance = new T;
        return *instance;
    }

protected:
    Singleton() = default;
    ~Singleton() = default;
};

}  // namespace varnholt
