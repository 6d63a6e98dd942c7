import type { Draft } from '#engine/prefab/builder';

/** A node inside a part of the kit, for the fields of components: `of(find(made, 'label'), Label)`. */
export function find(draft: Draft, name: string): Draft {
  const found = search(draft, name);
  if (!found) throw new Error(`"${draft.data.name}" has no node "${name}".`);
  return found;
}

function search(draft: Draft, name: string): Draft | undefined {
  if (draft.data.name === name) return draft;
  for (const child of draft.children) {
    const found = search(child, name);
    if (found) return found;
  }
  return undefined;
}
