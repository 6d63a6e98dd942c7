import { Entry } from '#framework/Entry';
import type { RedDotType } from './RedDotType';

/** To be called by whoever changes what one of these dots depends on. */
export const refreshRedDots = (...types: readonly RedDotType[]): void =>
  Entry.getStatic('RedDotManager')?.sendRedDotRefresh(types);

declare module '#framework/Statics' {
  interface AwaitedStatics {
    RedDotManager: {
      sendRedDotRefresh(types: readonly RedDotType[]): void;
      getIsShowByTypes(types: readonly RedDotType[]): boolean;
    };
  }
}
