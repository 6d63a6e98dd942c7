const HEAD = '// Written by `npm run content`.\n';
const union = (names: readonly string[]): string =>
  names.map((name) => `'${name.replaceAll("'", "\\'")}'`).join(' | ') || 'never';

/** Returns code with the node names of each prefab. With it, the compiler can find wrong names. */
export function prefabNodesSource(names: ReadonlyMap<string, readonly string[]>): string {
  const lines = [...names].sort(([a], [b]) => (a < b ? -1 : 1)).map(([path, nodes]) => `  '${path}': ${union(nodes)};`);
  return `${HEAD}export interface PrefabNodes {\n${lines.join('\n')}\n}\n`;
}

/** Returns code with the frame names of each atlas. */
export function atlasFramesSource(atlases: ReadonlyMap<string, readonly string[]>): string {
  const lines = [...atlases]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([path, frames]) => `  '${path}': ${union(frames)};`);
  return `${HEAD}export interface AtlasFrames {\n${lines.join('\n')}\n}\n`;
}
