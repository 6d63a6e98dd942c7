/*
 * Gives the guide a rectangle around the free button, centred on the point from the store
 * controller, or nothing without a point.
 */
import { Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { registerLocation } from '#guide/registerLocation';

const BUTTON = { width: 170, height: 80 } as const;

registerLocation('StoreFreePackage', () => {
  const at = Entry.getController('StoreViewController')?.getFreeBtnPoint();
  return at && new Rect(at.x - BUTTON.width / 2, at.y - BUTTON.height / 2, BUTTON.width, BUTTON.height);
});
