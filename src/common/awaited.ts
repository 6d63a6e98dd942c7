import type { GetType } from '#data/GetType';
import type { PlayedEvent } from '#framework/awaited';

/* What rewards bring to features that are still to be written; the floors above ask the same classes. */

interface Jigsaw extends PlayedEvent {
  /** Point 0 takes the piece that fits everywhere. */
  addJigsawRes(point: number, amount: number, getType?: GetType): void;
  /** Takes the gift of the link by which the game was opened. */
  getGiveJigsaw(isShow: boolean): void;
}

interface YearsEve extends PlayedEvent {
  addZodiacById(id: string, options: { readonly value: number; readonly isSaveData: boolean }): void;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    JigsawController: Jigsaw;
    YearsEveController: YearsEve;
    FortunateCatController: {
      /** Orders pay a reward more. */
      readonly rightIsWorking: boolean;
      addRightTime(): void;
    };
  }
}

declare module '#data/UserDataModel' {
  interface AwaitedSaveModels {
    yearsEveData: { banger: number; readonly zodiacs: { readonly id: string; count: number }[] };
  }
}
