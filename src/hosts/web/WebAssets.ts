import type { TexturePage } from '#engine/assets/assets';
import type { AssetSource, SkeletonFiles } from '#engine/Host';
import { damagedUrls, fetchDecoded, fetchFile } from './fetchFile';
import { skeletonOf } from './skeletonOf';
import { freePage, pageFrom } from './textures';
import type { Recording, WebSound } from './WebSound';

/** Loads files over HTTP, and decodes pictures, sounds and skeletons for the browser. */
export class WebAssets implements AssetSource {
  /** True if the browser has chosen the AVIF version of the page's title picture, so it supports this format. */
  readonly takesAvif = document.querySelector<HTMLImageElement>('#title')?.currentSrc.endsWith('avif') ?? false;

  constructor(
    readonly root: string,
    private readonly player: WebSound,
  ) {}

  refetchNextTime(url: string): void {
    damagedUrls.add(url);
  }

  async text(url: string): Promise<string> {
    return new TextDecoder().decode(await this.bytes(url));
  }

  async bytes(url: string): Promise<Uint8Array> {
    return (await fetchFile(url)).bytes;
  }

  picture(url: string): Promise<TexturePage> {
    return fetchDecoded(url, ({ bytes, type }) => pageFrom(new Blob([bytes], { type }), url));
  }

  freePicture(page: TexturePage): void {
    freePage(page);
  }

  sound(url: string, duration: number): Promise<Recording> {
    return fetchDecoded(url, ({ bytes }) => this.player.decode(bytes.buffer, duration));
  }

  skeleton(files: SkeletonFiles): unknown {
    return skeletonOf(files);
  }
}
