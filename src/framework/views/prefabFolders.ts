/** Folders of prefabs, by the name of the view. */
const prefabFolders = new Map<string, string>();

/** Registers the folders in which views have their prefabs. tools/classes.ts writes the lists. */
export function registerPrefabFolders(folders: Readonly<Record<string, string>>): void {
  for (const [view, folder] of Object.entries(folders)) prefabFolders.set(view, folder);
}

/** Returns the folder of a view's prefab. undefined if only the code of the view knows it. */
export const prefabFolderOf = (view: string): string | undefined => prefabFolders.get(view);
