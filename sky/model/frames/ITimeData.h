#pragma once

namespace Tovu::Sky {

// The date that the sky is shown for. Julian dates in UTC.
class ITimeData {
public:
    virtual ~ITimeData() = default;

    virtual double NowJd() const = 0;
    virtual double Jd() const = 0;
    // By how much the present frame moves the date.
    virtual double JdStep() const = 0;
    virtual bool NowMode() const = 0;
};

}  // namespace Tovu::Sky
