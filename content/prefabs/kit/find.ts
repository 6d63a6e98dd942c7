import type { NodeDraft } from '#engine/prefab/builder';

/**
 * Returns the first node named `name` in a draft. For a reference to its Label component, write `componentOf(find(made,
 * 'label'), Label)`.
 */
export function find(draft: NodeDraft, name: string): NodeDraft {
  const found = search(draft, name);
  if (!found) throw new Error(`"${draft.data.name}" has no node "${name}".`);
  return found;
}

function search(draft: NodeDraft, name: string): NodeDraft | undefined {
  if (draft.data.name === name) return draft;
  for (const child of draft.children) {
    const found = search(child, name);
    if (found) return found;
  }
  return undefined;
}
