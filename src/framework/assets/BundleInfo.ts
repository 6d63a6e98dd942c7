import { messageOf } from '../utils/messageOf.ts';

const isTrue = (text: string | undefined): boolean => text?.toLowerCase() === 'true';

/** One line of a list of bundles. Throws if its name or its dependencies are invalid. */
export class BundleInfo {
  readonly name: string;
  /** Differs for each version of the bundle. */
  readonly md5: string;
  readonly deps: readonly string[];
  readonly priority: number;
  readonly isRemote: boolean;
  readonly isZip: boolean;

  constructor(line: string) {
    const [name = '', md5 = '', deps, priority, remote, zip] = line.trim().split('|');
    if (!/^\w+$/.test(name)) throw new Error(`"${line.slice(0, 80)}" is no line of a bundle list.`);
    this.name = name;
    this.md5 = md5;
    this.deps = deps ? parseNames(deps, name) : [];
    this.priority = priority ? Number.parseInt(priority, 10) : 1;
    this.isRemote = isTrue(remote);
    this.isZip = isTrue(zip);
  }

  /** Name of the bundle's folder on the resource server. The cache marks downloaded files with it. */
  get md5FileName(): string {
    return `${this.name}_${this.md5}`;
  }

  toString(): string {
    return [this.name, this.md5, JSON.stringify(this.deps), this.priority, this.isRemote, this.isZip].join('|');
  }
}

function parseNames(json: string, bundle: string): readonly string[] {
  const names: unknown = JSON.parse(json);
  if (Array.isArray(names) && names.every((name) => typeof name === 'string')) return names;
  throw new Error(`The bundle "${bundle}" should have a list of names as dependencies, but has ${json}.`);
}

export interface BundleList {
  readonly infos: ReadonlyMap<string, BundleInfo>;
  /** One message for each line that `BundleInfo` has rejected. */
  readonly errors: readonly string[];
}

/** Reads a list of bundles. If a name occurs twice, the later line counts. */
export function readBundleList(text: string): BundleList {
  const infos = new Map<string, BundleInfo>();
  const errors: string[] = [];
  for (const line of text.trim().split('\n')) {
    if (!line.trim()) continue;
    try {
      const info = new BundleInfo(line);
      infos.set(info.name, info);
    } catch (error) {
      errors.push(messageOf(error));
    }
  }
  return { infos, errors };
}
