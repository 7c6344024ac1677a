#pragma once

// The component that gives the camera to the world.
struct IGameCamera {
    // At once, from the usual height.
    virtual void FollowPlayer() = 0;

protected:
    ~IGameCamera() = default;
};
