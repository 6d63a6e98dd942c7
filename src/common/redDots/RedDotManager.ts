import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { RedDotType } from './RedDotType';

/** The part of a `RedDot` that `RedDotManager` uses. */
export interface RedDotMarker {
  readonly types: readonly RedDotType[];
  /** Id of the dot. If empty, `RedDotManager` uses a number. */
  readonly id: string;
  /** Shows or hides the dot, depending on `RedDotManager.getIsShowByTypes`. */
  resetShow(): void;
}

/** Decides for several types whether their dots are visible. For a single type, use `setCondition`. */
export interface RedDotCondition {
  showFactor(type: RedDotType): boolean;
}

interface Entry {
  readonly redDot: RedDotMarker;
  readonly id: string;
}

const always = (): boolean => true;

/**
 * Decides which red dots are visible. A feature sets the condition for its type:
 * `RedDotManager.setCondition(RedDotType.SignIn, () => this.isHaveCanReceiveGift())`. The feature calls
 * `refreshRedDots` when the result changes.
 */
@registerClass('RedDotManager')
export class RedDotManager {
  private static readonly conditions: RedDotCondition[] = [];
  private static readonly conditionByType = new Map([
    [RedDotType.Unclaimed, always],
    [RedDotType.ScratchRefresh, always],
  ]);
  private static readonly redDotMap = new Map<RedDotType, Entry[]>();

  static setCondition(type: RedDotType, isDue: () => boolean): void {
    RedDotManager.conditionByType.set(type, isDue);
  }

  static addCondition(source: RedDotCondition): void {
    RedDotManager.conditions.push(source);
  }

  static registerRedDot(types: readonly RedDotType[], marker: RedDotMarker): void {
    for (const type of types) {
      if (type === RedDotType.None) continue;
      const entries = RedDotManager.redDotMap.get(type) ?? [];
      entries.push({ redDot: marker, id: marker.id || String(entries.length) });
      RedDotManager.redDotMap.set(type, entries);
    }
  }

  static unregisterRedDot(types: readonly RedDotType[], marker: RedDotMarker): void {
    for (const type of types) {
      const left = (RedDotManager.redDotMap.get(type) ?? []).filter(({ redDot }) => redDot !== marker);
      RedDotManager.redDotMap.set(type, left);
    }
  }

  static sendRedDotRefresh(types: readonly RedDotType[]): void {
    const concerned = types.flatMap((type) => (RedDotManager.redDotMap.get(type) ?? []).map(({ redDot }) => redDot));
    for (const marker of new Set(concerned)) marker.resetShow();
  }

  static getIsShowByTypes(types: readonly RedDotType[]): boolean {
    return types.some((type) => RedDotManager.showFactor(type));
  }

  static showFactor(type: RedDotType): boolean {
    try {
      return (
        RedDotManager.conditionByType.get(type)?.() === true ||
        RedDotManager.conditions.some((each) => each.showFactor(type))
      );
    } catch (error) {
      Logger.error(`The condition of the red dot "${RedDotType[type]}" failed.`, error);
      return false;
    }
  }
}

declare module '#framework/classes/Statics' {
  interface Statics {
    RedDotManager: typeof RedDotManager;
  }
}
