import { NodeDraft, part } from '#engine/prefab/builder';
import { NodeHolder } from '#framework/views/NodeHolder';
import taskBottom from '../gameassets/-views/task-3/prefabs/task_bottom';
import { named } from './view';

/**
 * A copy of the normal order cell with additional nodes. `more` is drawn in front of the normal nodes, `behind` is
 * drawn behind them.
 */
export function orderWith(name: string, more: readonly NodeDraft[], behind: readonly NodeDraft[] = []): NodeDraft {
  const copy = (draft: NodeDraft): NodeDraft => new NodeDraft({ ...draft.data }, draft.parts, draft.children.map(copy));
  const { data, parts, children } = taskBottom;
  const all = [...behind, ...children.map(copy), ...more];
  return new NodeDraft(
    { ...data, name },
    parts.map((each) => (each.type === NodeHolder ? part(NodeHolder, { nodes: named(all) }) : each)),
    all,
  );
}
