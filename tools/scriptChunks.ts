import type { Plugin } from 'vite';

/**
 * Scripts that come in one file with all that they need, as far as none above has brought it: a phone pays for each file,
 * and left alone the bundler makes one of whatever two others share.
 */
const CHUNKS = {
  // These two come side by side.
  data: /\/src\/(data\/PlayerManager|hosts\/web\/rooms)\.ts$/,
  launch: /\/src\/launcher\/launch\.ts$/,
  // What everybody has, which loads during the login.
  play: /\/src\/(game\/generated\/features\/(store|social)|board\/screen\/BoardView)\.ts$/,
  // What comes with the first levels. The opening is for those who have none yet.
  levels: /\/src\/game\/generated\/features\/(activity|cards|league|pass|rank|story)(\/(?!opening)\w+)*\.ts$/,
};

export function scriptChunks(): Plugin {
  let isPage = false;
  return {
    name: 'joined-scripts',
    apply: 'build',
    config({ build }) {
      isPage = !build?.lib;
      const groups = Object.entries(CHUNKS).map(([name, test]) => ({ name, test }));
      // Else what stands above would take along what the first script shares with it.
      const first = { name: 'index', tags: ['$initial' as const], includeDependenciesRecursively: false };
      return isPage
        ? { build: { rolldownOptions: { output: { codeSplitting: { groups: [first, ...groups] } } } } }
        : {};
    },
    generateBundle(_options, bundle) {
      const names = Object.values(bundle).map(({ name }) => name);
      const lost = Object.keys(CHUNKS).filter((name) => !names.includes(name));
      if (isPage && lost.length) this.error(`Nothing is left to join in: ${lost.join(', ')}`);
    },
  };
}
