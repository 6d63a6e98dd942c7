import { classByName } from '#framework/registry';

interface Recycler {
  recycleItemsWhenSpecificTaskComplete?(row: object): void;
}

/** Some main orders retire merge lines: the board exchanges what the player still has of them. */
export function recycleLines(row: object): void {
  (classByName('BoardViewController') as Recycler | undefined)?.recycleItemsWhenSpecificTaskComplete?.(row);
}
