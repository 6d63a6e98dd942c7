import { existsSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';

/** What a publisher brings; both files lie outside of the repository. */
export interface Publisher {
  /** App ids, keys and addresses: a JSON file with fields of `ChannelSettings`. */
  readonly settings?: string | undefined;
  /** A module that exports the publisher's own libraries, as src/hosts/PublisherModule.ts names them. */
  readonly module?: string | undefined;
}

const MODULE_ID = 'virtual:publisher';

/** Puts it before everything else of the game. */
export function publisher({ settings, module }: Publisher): Plugin {
  const file = module && resolve(module);
  if (file && !existsSync(file)) throw new Error(`There is no publisher's module "${file}"`);
  const given = settings ? (JSON.parse(readFileSync(settings, 'utf8')) as unknown) : {};
  return {
    name: 'publisher',
    resolveId: (id) => (id === MODULE_ID ? `\0${MODULE_ID}` : undefined),
    load: (id) =>
      id === `\0${MODULE_ID}`
        ? [
            file ? `import * as own from ${JSON.stringify(file)};` : 'const own = {};',
            'export const brought = { ...own };',
            `export const settings = ${JSON.stringify(given)};`,
          ].join('\n')
        : undefined,
  };
}
