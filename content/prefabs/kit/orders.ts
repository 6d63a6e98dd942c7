// Cells of the order bar for orders of other kinds.
import { Draft, part } from '#engine/prefab/builder';
import { NodeHolder } from '#framework/views/NodeHolder';
import taskBottom from '../gameassets/-views/task-3/prefabs/task_bottom';
import { named } from './view';

/** The order card of the bar with more on it, or behind its card; all its nodes can be looked up. */
export function orderWith(name: string, more: readonly Draft[], behind: readonly Draft[] = []): Draft {
  const copy = (draft: Draft): Draft => new Draft({ ...draft.data }, draft.parts, draft.children.map(copy));
  const { data, parts, children } = taskBottom;
  const all = [...behind, ...children.map(copy), ...more];
  return new Draft(
    { ...data, name },
    parts.map((each) => (each.type === NodeHolder ? part(NodeHolder, { nodes: named(all) }) : each)),
    all,
  );
}
