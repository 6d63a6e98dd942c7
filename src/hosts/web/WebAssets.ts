import type { TexturePage } from '#engine/assets/assets';
import { webpOf } from '#engine/assets/formats';
import type { AssetSource, SkeletonFiles } from '#engine/Host';
import { damagedUrls, type FetchedFile, fetchDecoded, fetchFile } from './fetchFile';
import { skeletonOf } from './skeletonOf';
import { freePage, pageFrom } from './textures';
import type { Recording, WebSound } from './WebSound';

/** Loads files over HTTP, and decodes pictures, sounds and skeletons for the browser. */
export class WebAssets implements AssetSource {
  /**
   * True if the browser has chosen the AVIF version of the page's title picture, and no AVIF file has failed since
   * then.
   */
  takesAvif = document.querySelector<HTMLImageElement>('#title')?.currentSrc.endsWith('avif') ?? false;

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
    const decode = ({ bytes, type }: FetchedFile) => pageFrom(new Blob([bytes], { type }), url);
    const webpUrl = webpOf(url);
    return fetchDecoded(url, async (file) => {
      try {
        return await decode(file);
      } catch (error) {
        if (webpUrl === url) throw error;
        // Some iPhones choose AVIF, but cannot decode all files of this format.
        const page = await fetchDecoded(webpUrl, decode);
        this.takesAvif = false;
        return page;
      }
    });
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
