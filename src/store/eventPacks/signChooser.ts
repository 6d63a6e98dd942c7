import type { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Logger } from '#framework/Logger';
import type { BaseView } from '#framework/views/BaseView';

/** Lets the player pick signs of the zodiac for a pack. */
export interface SignChooser {
  readonly selectZodiacIds: readonly string[];
  resetSelect(): void;
  setActivite(shown: boolean): void;
}

/** The free choice among a pack's goods which the player has tapped. */
export interface SignPlace {
  /** The chooser lies in it, and goes with it. */
  readonly page: BaseView;
  readonly giftId: string;
  /** How many signs may be picked. */
  readonly most: number;
  /** Shows the picked one. */
  readonly icon: Sprite | undefined;
  /** In the world. */
  readonly at: Point;
}

type Bring = (place: SignPlace) => Promise<SignChooser | undefined>;
let bring: Bring | undefined;

/** The event of the signs brings this with its code. Without it, or when it gives none, chance picks the signs. */
export const registerSignChooser = (chooser: Bring): void => {
  bring = chooser;
};

export async function signChooserFor(place: SignPlace): Promise<SignChooser | undefined> {
  try {
    return await bring?.(place);
  } catch (error) {
    Logger.warn(`Nobody can choose the signs of pack ${place.giftId}.`, error);
    return undefined;
  }
}
