import assert from 'node:assert/strict';
import { cpSync, existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { BundleBuildInfo } from '#framework/assets/BundleBuildInfo';
import { readBundleList } from '#framework/assets/BundleInfo';
import { md5 } from '#tools/content/Cache';

/** A component of the main page. The next version uses another name for it, in its code and in its content. */
const COMPONENT = 'JumpAnimation';
/** The hash in the name of a script. */
const SCRIPT_HASH = /-([\w-]{8})\.js\b/g;

export interface NextVersion {
  /** The build record, which has the same file name in all versions. */
  readonly record: string;
  /** Paths of the new files. "next.html" is the page. */
  readonly files: readonly string[];
}

/**
 * Adds the files of a next version to the folder of a built page, but keeps the build record. Neither version can show
 * its main page with the content of the other one.
 */
export function addNextVersion(folder: string): NextVersion {
  const read = (file: string) => readFileSync(join(folder, file), 'utf8');
  const changes: (readonly [from: string | RegExp, to: string])[] = [
    [COMPONENT, 'LeapAnimation'],
    [SCRIPT_HASH, '-$1next.js'],
  ];
  const update = (text: string) => changes.reduce((changed, [from, to]) => changed.replaceAll(from, to), text);
  const files: string[] = [];
  const add = (file: string, text: string) => {
    writeFileSync(join(folder, file), text);
    files.push(file);
  };

  for (const file of readdirSync(join(folder, 'assets')).filter((name) => name.endsWith('.js'))) {
    add(`assets/${update(file)}`, update(read(`assets/${file}`)));
  }
  const record = new BundleBuildInfo(read('assets/bundle_build.txt'));
  for (const [root, name, digest] of [
    ['assets', 'bundle_infos', record.localBundleInfoMd5],
    ['resources/web/remote', 'remote_bundle_infos', record.remoteBundleInfoMd5],
  ] as const) {
    const list = read(`assets/${name}_${digest}.txt`);
    for (const { md5: tag, md5FileName } of readBundleList(list).infos.values()) {
      const bundle = `${root}/${md5FileName}`;
      const index = `${bundle}/index.json`;
      if (!existsSync(join(folder, index)) || !read(index).includes(COMPONENT)) continue;
      changes.push([tag, `${tag}next`]);
      cpSync(join(folder, bundle), join(folder, update(bundle)), { recursive: true });
      add(update(index), update(read(index)));
    }
    changes.push([digest, md5(update(list))]);
    for (const place of ['assets', 'resources/web']) add(`${place}/${update(`${name}_${digest}.txt`)}`, update(list));
  }
  assert(
    files.some((file) => file.endsWith('index.json')),
    `The content has no component "${COMPONENT}".`,
  );
  changes.push([`${record.timestamp}`, `${record.timestamp + 1}`]);
  add('next.html', update(read('index.html')));
  return { record: update(record.toString()), files };
}
