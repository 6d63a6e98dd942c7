import type { Tables } from './check.mjs';

/** Everything in energy. */
export interface Appraisal {
  resource(type: number | undefined, amount: number): number;
  item(id: string): number;
  bundle(id: string): number;
}

export function appraise(tables: Tables): Appraisal;
