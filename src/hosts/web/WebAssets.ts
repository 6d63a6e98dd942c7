import type { TexturePage } from '#engine/assets/assets';
import type { AssetSource, SkeletonFiles } from '#engine/Host';
import { distrusted, fetchFile } from './fetchFile';
import { skeletonOf } from './skeletonOf';
import { freePage, pageFrom } from './textures';
import type { Recording, WebSound } from './WebSound';

/** Files over HTTP, made into pictures, sounds and skeletons of this browser. */
export class WebAssets implements AssetSource {
  /** The page's own title comes as AVIF, too: the browser has chosen. */
  readonly takesAvif = document.querySelector<HTMLImageElement>('#title')?.currentSrc.endsWith('avif') ?? false;

  constructor(
    readonly root: string,
    private readonly player: WebSound,
  ) {}

  distrust(url: string): void {
    distrusted.add(url);
  }

  async text(url: string): Promise<string> {
    return (await this.fetch(url)).text();
  }

  async bytes(url: string): Promise<Uint8Array> {
    return new Uint8Array(await (await this.fetch(url)).arrayBuffer());
  }

  async picture(url: string): Promise<TexturePage> {
    const answer = await this.fetch(url);
    // Asked for a blob, Chromium loses an answer that a link of the page is still fetching.
    const file = new Blob([await answer.arrayBuffer()], { type: answer.headers.get('Content-Type') ?? '' });
    return pageFrom(file, url);
  }

  freePicture(page: TexturePage): void {
    freePage(page);
  }

  async sound(url: string, duration: number): Promise<Recording> {
    return this.player.decode(await (await this.fetch(url)).arrayBuffer(), duration);
  }

  skeleton(files: SkeletonFiles): unknown {
    return skeletonOf(files);
  }

  private async fetch(url: string): Promise<Response> {
    let answer: Response;
    try {
      answer = await fetchFile(url);
    } catch (error) {
      throw new Error(`"${url}" cannot be reached.`, { cause: error });
    }
    if (!answer.ok) throw new Error(`"${url}" did not load: ${answer.status} ${answer.statusText}`);
    return answer;
  }
}
