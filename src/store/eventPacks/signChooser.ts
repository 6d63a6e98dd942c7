import type { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { Logger } from '#framework/host/Logger';
import type { BaseView } from '#framework/views/BaseView';

/** The window part in which the player chooses signs of the zodiac for a pack. */
export interface SignChooser {
  readonly selectZodiacIds: readonly string[];
  resetSelect(): void;
  setActivite(shown: boolean): void;
}

/** The tapped reward cell of a pack, for which the player can choose signs of the zodiac. */
export interface SignChooserOptions {
  /** View to which the `SignChooser` is added. When this view is destroyed, the `SignChooser` is destroyed, too. */
  readonly page: BaseView;
  readonly giftId: string;
  /** Maximum number of signs that the player can choose. */
  readonly maxSigns: number;
  /** Shows the chosen sign. */
  readonly icon: Sprite | undefined;
  /** World position of the cell. */
  readonly at: Point;
}

type CreateSignChooser = (options: SignChooserOptions) => Promise<SignChooser | undefined>;
let createSignChooser: CreateSignChooser | undefined;

export const registerSignChooser = (create: CreateSignChooser): void => {
  createSignChooser = create;
};

export async function signChooserFor(options: SignChooserOptions): Promise<SignChooser | undefined> {
  try {
    return await createSignChooser?.(options);
  } catch (error) {
    Logger.warn(`The window to choose signs for pack ${options.giftId} could not be created.`, error);
    return undefined;
  }
}
