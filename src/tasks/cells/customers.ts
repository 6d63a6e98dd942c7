import { Entry } from '#framework/Entry';
import type { BaseTask } from '../orders/BaseTask';

/** Customers if `ThemeController` returns none. */
const DEFAULT_CUSTOMERS = ['NPC1', 'NPC2', 'NPC3', 'NPC4', 'NPC5', 'NPC6', 'NPC7', 'NPC8', 'NPC9', 'NPC10'];

/**
 * Chooses the customer of an order by the order's id. If this customer is already on the order bar, chooses another one
 * if possible.
 */
export function customerOf(order: BaseTask, shownCustomers: readonly string[]): string {
  const chosen = Entry.getController('ThemeController')?.chosenNPCNames() ?? [];
  const names = chosen.length ? chosen : DEFAULT_CUSTOMERS;
  const start = Number(order.taskId) % names.length || 0;
  const candidates = [...names.slice(start), ...names.slice(0, start)];
  return candidates.find((name) => !shownCustomers.includes(name)) ?? candidates[0] ?? '';
}

/** Path of the customer's skeleton. */
export const customerPath = (name: string): string =>
  !name || name === 'NPC1' ? 'gameassets/tasknpcspine-4/NPC1' : `remote/tasknpcspine-j/${name}`;
