const HEAD = '// Written by `npm run content`.\n';
const union = (names: readonly string[]): string =>
  names.map((name) => `'${name.replaceAll("'", "\\'")}'`).join(' | ') || 'never';

/** The names of each prefab's nodes: a wrong one is a compile error, not an empty screen. */
export function prefabNodesSource(names: ReadonlyMap<string, readonly string[]>): string {
  const lines = [...names].sort(([a], [b]) => (a < b ? -1 : 1)).map(([path, nodes]) => `  '${path}': ${union(nodes)};`);
  return `${HEAD}export interface PrefabNodes {\n${lines.join('\n')}\n}\n`;
}

/** The frames of each atlas that prefabs and code name. */
export function atlasFramesSource(atlases: ReadonlyMap<string, readonly string[]>): string {
  const lines = [...atlases]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([path, frames]) => `  '${path}': ${union(frames)};`);
  return `${HEAD}export interface AtlasFrames {\n${lines.join('\n')}\n}\n`;
}
