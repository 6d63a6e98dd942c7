import type { Plugin } from 'vite';

/**
 * Groups of modules. Each group becomes one file. The file also contains what these modules import, unless a group
 * above has it. More files would take longer to load on a phone.
 */
const CHUNKS = {
  // `PlayerManager` and `rooms` are loaded at the same time, so one file contains both.
  data: /\/src\/(data\/PlayerManager|hosts\/web\/rooms)\.ts$/,
  launch: /\/src\/launcher\/launch\.ts$/,
  // Code that every player needs. It is loaded during the login.
  play: /\/src\/(game\/generated\/features\/(store|social)|board\/screen\/BoardView)\.ts$/,
  // Features such as the cards and the passes. The opening story is left out, because only new players need it.
  levels: /\/src\/game\/generated\/features\/(activity|cards|league|pass|rank|story)(\/(?!opening)\w+)*\.ts$/,
};

export function scriptChunks(): Plugin {
  let isPage = false;
  return {
    name: 'script-chunks',
    apply: 'build',
    config({ build }) {
      isPage = !build?.lib;
      const groups = Object.entries(CHUNKS).map(([name, test]) => ({ name, test }));
      // Keeps the code of the first script together. Otherwise the other groups would also take code that this script
      // needs.
      const first = { name: 'index', tags: ['$initial' as const], includeDependenciesRecursively: false };
      return isPage
        ? { build: { rolldownOptions: { output: { codeSplitting: { groups: [first, ...groups] } } } } }
        : {};
    },
    generateBundle(_options, bundle) {
      const names = Object.values(bundle).map(({ name }) => name);
      const lost = Object.keys(CHUNKS).filter((name) => !names.includes(name));
      if (isPage && lost.length) this.error(`These groups have no modules any more: ${lost.join(', ')}`);
    },
  };
}
