import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

const OWN_HELPER = fileURLToPath(new URL('../src/hosts/web/importFetched.ts', import.meta.url));
/** Vite's own module for `import()` in the built page. It preloads the files that a script needs. */
const VITE_HELPER = '\0vite/preload-helper.js';

/** Vite plugin: replaces Vite's module for `import()` by `importFetched`. */
export function importHelper(): Plugin {
  let isPage = false;
  let isReplaced = false;
  return {
    name: 'import-helper',
    apply: 'build',
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // If a script needs no other files, Vite's list is empty. Then adds the script itself, so that
          // `importFetched` fetches it.
          resolveDependencies: (script, needed, { hostType }) =>
            hostType === 'js' && !needed.length ? [script] : needed,
        },
      },
    }),
    configResolved({ build }) {
      isPage = !build.lib;
    },
    transform(_code, id) {
      if (id !== VITE_HELPER) return undefined;
      isReplaced = true;
      return { code: `export { importFetched as __vitePreload } from ${JSON.stringify(OWN_HELPER)};`, map: null };
    },
    buildEnd(error) {
      if (isPage && !isReplaced && !error)
        this.error('The build has not found the module of Vite that it replaces. Has its name changed?');
    },
  };
}
