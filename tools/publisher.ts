import { existsSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';
import type { ChannelSettings } from '#platform/channelSettings';

/** The publisher's own files for a build. */
export interface Publisher {
  /** JSON file with fields of `ChannelSettings`: ids of apps, keys and URLs. */
  readonly settings?: string | undefined;
  /** Module with the publisher's own libraries. src/hosts/PublisherModule.ts describes its exports. */
  readonly module?: string | undefined;
}

const MODULE_ID = 'virtual:publisher';

/** Returns the content of the publisher's settings file, or no settings without a file. */
export const readSettings = ({ settings }: Publisher): Partial<ChannelSettings> =>
  settings ? (JSON.parse(readFileSync(settings, 'utf8')) as Partial<ChannelSettings>) : {};

/** Vite plugin: adds the publisher's settings and libraries to the build. */
export function publisher({ settings, module }: Publisher): Plugin {
  const file = module && resolve(module);
  if (file && !existsSync(file)) throw new Error(`The publisher's module "${file}" does not exist.`);
  const given = readSettings({ settings });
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
