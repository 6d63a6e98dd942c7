import type { GetType } from '#data/GetType';
import type { LiveEvent, ThemedEvent } from '#framework/awaited';
import type { BoardType } from '#framework/BoardType';

/* What rewards bring to features that are still to be written; the floors above ask the same classes. */

interface Cards {
  readonly levelOk: boolean;
  /** `levelOk`, and a season can be played. */
  readonly cardActivityValid: boolean;
  addCard(cardId: string, source?: GetType, notify?: boolean): void;
  /** A card of this season with so many stars, or "". */
  randomMatchCard(level: number): string;
  refreshRedDot(): void;
  /** The row of the season's card box that this item is, or "". */
  getCurMatchBoxId(itemId: string): string;
  /** Opens a box at the server: its card, or "". */
  takeCardFromCardBox(boxId: string, boardType: BoardType, itemIndex: number): Promise<string>;
  /** Reports that the player has got a card box; `source` 2 is a merge. */
  trackCardBoxGet(itemId: string, source: number, count?: number): void;
  /** Shows the card that a box has given. */
  takeCard(cardId: string, boxId: string): void;
}

interface Jigsaw extends LiveEvent {
  readonly levelOK: boolean;
  /** Point 0 takes the piece that fits everywhere. */
  addJigsawRes(point: number, amount: number, getType?: GetType): void;
  /** Takes the gift of the link by which the game was opened. */
  getGiveJigsaw(isShow: boolean): void;
}

interface YearsEve extends ThemedEvent {
  canPlay(): boolean;
  inActivity(): boolean;
  addZodiacById(id: string, options: { readonly value: number; readonly isSaveData: boolean }): void;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CardController: Cards;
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
