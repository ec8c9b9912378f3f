// The framework's own trace. It is silent; what players or developers should hear of goes to runtime::Log.
#pragma once

namespace runtime {
class Object;
}

namespace varnholt::ORU::Core::ORULog {

template <class Message>
void Log(const Message&, const runtime::Object* /*context*/ = nullptr) {}
template <class Message>
void LogWarning(const Message&, const runtime::Object* /*context*/ = nullptr) {}
template <class Message>
void LogError(const Message&, const runtime::Object* /*context*/ = nullptr) {}

}  // namespace varnholt::ORU::Core::ORULog
