import { engine } from '#engine/Engine';
import type { Finger } from '#engine/Touches';
import type { Machine, RuntimeTouch } from './Machine';

/** Sends the touches of the runtime to the engine. */
export function forwardTouches(machine: Machine): void {
  machine.onTouchStart(({ changedTouches, touches }) => {
    // Ends touches whose end the phone has not reported. Otherwise, such a drag would block all later ones.
    if (touches) engine.touches.cancelAll(Array.from(touches, ({ identifier }) => identifier));
    for (const touch of changedTouches) engine.touches.start(createFinger(touch));
  });
  machine.onTouchMove(({ changedTouches }) => {
    for (const touch of changedTouches) engine.touches.move(createFinger(touch));
  });
  machine.onTouchEnd(({ changedTouches }) => {
    for (const touch of changedTouches) engine.touches.end(createFinger(touch));
  });
  machine.onTouchCancel(({ changedTouches }) => {
    for (const { identifier } of changedTouches) engine.touches.cancel(identifier);
  });
}

function createFinger({ identifier: id, clientX: x, clientY: y }: RuntimeTouch): Finger {
  return { id, location: engine.screen.toDesign({ x, y }), screen: { x, y } };
}
