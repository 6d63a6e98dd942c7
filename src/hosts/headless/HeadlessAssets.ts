/*
 * Answers the engine's file requests through the `read` callback and keeps a record for tests to
 * check. Text, bytes, pictures and sounds all pass through `find`, which notes the URL and throws
 * if there is no content.
 */
import type { TexturePage } from '#engine/assets/assets';
import type { AssetSource, SkeletonFiles } from '#engine/Host';

/** Loads files from memory or from a folder. Pictures and sounds are not decoded. */
export class HeadlessAssets implements AssetSource {
  readonly root = '';
  readonly requestedUrls: string[] = [];
  readonly freedPages: TexturePage[] = [];

  constructor(private readonly read: (url: string) => string | Uint8Array | undefined) {}

  async text(url: string): Promise<string> {
    const content = this.find(url);
    return typeof content === 'string' ? content : new TextDecoder().decode(content);
  }

  async bytes(url: string): Promise<Uint8Array> {
    const content = this.find(url);
    return typeof content === 'string' ? new TextEncoder().encode(content) : content;
  }

  async picture(url: string): Promise<TexturePage> {
    this.find(url);
    // The size is fixed and does not depend on the file; the URL stands in for the image.
    return { width: 1024, height: 1024, image: url };
  }

  freePicture(page: TexturePage): void {
    this.freedPages.push(page);
  }

  async sound(url: string): Promise<unknown> {
    this.find(url);
    return url;
  }

  skeleton({ json }: SkeletonFiles): unknown {
    return json;
  }

  private find(url: string): string | Uint8Array {
    // Recorded before reading, so failed requests are listed too. An empty file counts as found.
    this.requestedUrls.push(url);
    const content = this.read(url);
    if (content === undefined) throw new Error(`There is no file "${url}".`);
    return content;
  }
}
