import type { Tables } from './check.mjs';

/** Everything in energy. */
export interface Appraisal {
  resource(type: number | undefined, amount: number): number;
  item(id: string): number;
  bundle(id: string): number;
}

export function appraise(tables: Tables): Appraisal;
/** What live events bring into the save beside the four resources of the house, by its number. */
export const eventGoods: Readonly<Record<string, { readonly event: number; readonly worth: number }>>;
