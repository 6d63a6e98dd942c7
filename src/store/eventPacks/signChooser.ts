import type { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Logger } from '#framework/Logger';
import type { BaseView } from '#framework/views/BaseView';

/** The window part in which the player chooses signs of the zodiac for a pack. */
export interface SignChooser {
  readonly selectZodiacIds: readonly string[];
  resetSelect(): void;
  setActivite(shown: boolean): void;
}

/** The tapped reward cell of a pack, for which the player can choose signs of the zodiac. */
export interface SignPlace {
  /** View to which the `SignChooser` is added. When this view is destroyed, the `SignChooser` is destroyed, too. */
  readonly page: BaseView;
  readonly giftId: string;
  /** Maximum number of signs that the player can choose. */
  readonly most: number;
  /** Shows the chosen sign. */
  readonly icon: Sprite | undefined;
  /** World position of the cell. */
  readonly at: Point;
}

type CreateSignChooser = (place: SignPlace) => Promise<SignChooser | undefined>;
let bring: CreateSignChooser | undefined;

export const registerSignChooser = (chooser: CreateSignChooser): void => {
  bring = chooser;
};

export async function signChooserFor(place: SignPlace): Promise<SignChooser | undefined> {
  try {
    return await bring?.(place);
  } catch (error) {
    Logger.warn(`The window to choose signs for pack ${place.giftId} could not be created.`, error);
    return undefined;
  }
}
