import type { TexturePage } from '#engine/assets/assets';
import type { AssetSource, SkeletonFiles } from '#engine/Host';
import { withTimeout } from '#framework/withTimeout';
import { skeletonOf } from '#hosts/web/skeletonOf';
import { freePage, pageOf } from '#hosts/web/textures';
import { fetchBytes } from './fetchBytes';
import { KeptFiles } from './KeptFiles';
import type { Machine } from './Machine';

const PACKAGE = 'package:';
/** Milliseconds for what tells nothing on its way. */
const PATIENCE = 60_000;
const inTime = <T>(url: string, answer: Promise<T>) => withTimeout(answer, PATIENCE, `"${url}" does not answer.`);

/** The address of a file that came with the game's script. */
export const packaged = (file: string): string => PACKAGE + file;

/** Files from the publisher's own address, made into what this runtime draws and plays. */
export class MiniAssets implements AssetSource {
  readonly root: string;
  readonly kept: KeptFiles;

  constructor(
    private readonly server: string,
    private readonly machine: Machine,
  ) {
    this.root = `${server}/assets/`;
    this.kept = new KeptFiles(machine);
  }

  refetchNextTime(url: string): void {
    this.kept.discard(this.whole(url));
  }

  async text(url: string): Promise<string> {
    return new TextDecoder().decode(await this.bytes(url));
  }

  async bytes(url: string): Promise<Uint8Array> {
    const path = await this.kept.keep(this.whole(url));
    const known = path && (await this.kept.read(path));
    if (known) return known;
    const { status, bytes } = await inTime(
      url,
      fetchBytes(this.machine, { url: this.whole(url), method: 'GET' }).reply,
    );
    if (status !== 200) throw new Error(`"${url}" did not load: ${status}`);
    return bytes;
  }

  async picture(url: string): Promise<TexturePage> {
    if (url.startsWith(PACKAGE)) return this.draw(url.slice(PACKAGE.length));
    const path = await this.kept.keep(this.whole(url));
    if (!path) return this.draw(this.whole(url));
    return this.draw(path).catch(() => {
      this.kept.remove(path);
      return this.draw(this.whole(url));
    });
  }

  private draw(address: string): Promise<TexturePage> {
    const drawn = new Promise<TexturePage>((resolve, reject) => {
      const image = this.machine.createImage();
      image.onload = () => resolve(pageOf(image));
      image.onerror = () => reject(new Error(`The picture "${address}" did not load.`));
      image.src = address;
    });
    return inTime(address, drawn);
  }

  freePicture(page: TexturePage): void {
    freePage(page);
  }

  async sound(url: string): Promise<string> {
    return (await this.kept.keep(this.whole(url))) ?? this.whole(url);
  }

  skeleton(files: SkeletonFiles): unknown {
    return skeletonOf(files);
  }

  /** Without a page, no address stands beside another. Files that the game has saved have schemes of their own. */
  private whole(url: string): string {
    return /^\w+:/.test(url) ? url : `${this.server}/${url}`;
  }
}
