import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { RedDotType } from './RedDotType';

/** A dot on the screen, as the manager sees it. */
export interface RedDotMarker {
  readonly types: readonly RedDotType[];
  /** Its name among the dots of a type; without one it is counted. */
  readonly id: string;
  /** Shows or hides itself by `getIsShowByTypes`. */
  resetShow(): void;
}

/** Answers for several types at once, as the passes do. */
export interface RedDotCondition {
  showFactor(type: RedDotType): boolean;
}

interface Entry {
  readonly redDot: RedDotMarker;
  readonly id: string;
}

const always = (): boolean => true;

/**
 * Knows when each red dot is due and tells the dots on the screen. A feature says it with one row:
 * `RedDotManager.setCondition(RedDotType.SignIn, () => this.isHaveCanReceiveGift())`, and calls `refreshRedDots` when the answer changes.
 */
@registerClass('RedDotManager')
export class RedDotManager {
  private static readonly conditions: RedDotCondition[] = [];
  private static readonly rows = new Map([
    [RedDotType.Unclaimed, always],
    [RedDotType.ScratchRefresh, always],
  ]);
  private static readonly redDotMap = new Map<RedDotType, Entry[]>();

  /** The rule of one type; a later one takes its place. */
  static setCondition(type: RedDotType, isDue: () => boolean): void {
    RedDotManager.rows.set(type, isDue);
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
        RedDotManager.rows.get(type)?.() === true || RedDotManager.conditions.some((each) => each.showFactor(type))
      );
    } catch (error) {
      Logger.error(`Whether the red dot "${RedDotType[type]}" is due could not be told.`, error);
      return false;
    }
  }
}

declare module '#framework/Statics' {
  interface Statics {
    RedDotManager: typeof RedDotManager;
  }
}
