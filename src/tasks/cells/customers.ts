import { Entry } from '#framework/Entry';
import type { BaseTask } from '../orders/BaseTask';

/** Who orders while the player has chosen nobody. */
const DEFAULT_CUSTOMERS = ['NPC1', 'NPC2', 'NPC3', 'NPC4', 'NPC5', 'NPC6', 'NPC7', 'NPC8', 'NPC9', 'NPC10'];

/** An order always comes from the same character, unless that one stands on the bar already. */
export function customerOf(order: BaseTask, shownCustomers: readonly string[]): string {
  const chosen = Entry.getController('ThemeController')?.chosenNPCNames() ?? [];
  const names = chosen.length ? chosen : DEFAULT_CUSTOMERS;
  const start = Number(order.taskId) % names.length || 0;
  const candidates = [...names.slice(start), ...names.slice(0, start)];
  return candidates.find((name) => !shownCustomers.includes(name)) ?? candidates[0] ?? '';
}

/** The characters beyond the first are downloaded. */
export const customerPath = (name: string): string =>
  !name || name === 'NPC1' ? 'gameassets/tasknpcspine-4/NPC1' : `remote/tasknpcspine-j/${name}`;
