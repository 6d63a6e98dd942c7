import { AtlasAttachmentLoader, SkeletonJson, SpineTexture, TextureAtlas } from '@esotericsoftware/spine-pixi-v8';
import type { TextureSource } from 'pixi.js';
import type { TexturePage } from '#engine/assets/assets';
import type { AssetSource, SkeletonFiles } from '#engine/Host';
import { freePage, pageOf } from './textures';
import type { Recording, WebSound } from './WebSound';

/** Files over HTTP, made into pictures, sounds and skeletons of this browser. */
export class WebAssets implements AssetSource {
  constructor(
    readonly root: string,
    private readonly player: WebSound,
  ) {}

  async text(url: string): Promise<string> {
    return (await this.fetch(url)).text();
  }

  async bytes(url: string): Promise<Uint8Array> {
    return new Uint8Array(await (await this.fetch(url)).arrayBuffer());
  }

  async picture(url: string): Promise<TexturePage> {
    const file = await (await this.fetch(url)).blob();
    return pageOf(await createImageBitmap(file, { premultiplyAlpha: 'premultiply' }));
  }

  freePicture(page: TexturePage): void {
    freePage(page);
  }

  async sound(url: string, duration: number): Promise<Recording> {
    return this.player.decode(await (await this.fetch(url)).arrayBuffer(), duration);
  }

  skeleton({ json, atlas, pages }: SkeletonFiles): unknown {
    const names = new TextureAtlas(atlas);
    for (const [index, page] of names.pages.entries()) {
      const picture = pages[index]?.image as TextureSource | undefined;
      if (!picture) throw new Error(`The skeleton names the picture "${page.name}", but only ${pages.length} came.`);
      page.setTexture(SpineTexture.from(picture));
    }
    return new SkeletonJson(new AtlasAttachmentLoader(names)).readSkeletonData(json as string);
  }

  private async fetch(url: string): Promise<Response> {
    let answer: Response;
    try {
      answer = await fetch(url);
    } catch (error) {
      throw new Error(`"${url}" cannot be reached.`, { cause: error });
    }
    if (!answer.ok) throw new Error(`"${url}" did not load: ${answer.status} ${answer.statusText}`);
    return answer;
  }
}
