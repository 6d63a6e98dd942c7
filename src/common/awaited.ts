import type { PlayedEvent } from '#framework/awaited';
import type { RewardItem } from '#schema/pb';

/* What rewards bring to features that are still to be written; the floors above ask the same classes. */

/** Goods of the event may arrive when there is no run for them: they wait then. */
interface Buyable {
  canTake(reward: RewardItem): boolean;
}

interface YearsEve extends PlayedEvent, Buyable {
  addZodiacById(id: string, options: { readonly value: number; readonly isSaveData: boolean }): void;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    YearsEveController: YearsEve;
    FortunateCatController: Buyable & {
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
