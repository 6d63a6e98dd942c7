import type { TexturePage } from '#engine/assets/assets';
import type { AssetSource, SkeletonFiles } from '#engine/Host';
import { withTimeout } from '#framework/async/withTimeout';
import type { Pixels } from '#hosts/web/PackedPicture';
import { skeletonOf } from '#hosts/web/skeletonOf';
import { freePage, pageFromImage } from '#hosts/web/textures';
import { fetchBytes } from './fetchBytes';
import type { Machine } from './Machine';
import type { SoundFile } from './MiniSound';
import { StoredFiles } from './StoredFiles';

const PACKAGE_PREFIX = 'package:';
/** Timeout for requests and pictures, which report no progress. */
const LOAD_TIMEOUT_MS = 60_000;
/** Largest image that stays in memory because the phone has no file of it. Pictures of players are smaller. */
const MAX_KEPT_IMAGE_PIXELS = 700 * 700;
/** Pixels of all images together that may stay in memory. OPPO has no file of any image, so it would keep all small ones. */
const MAX_KEPT_PIXELS = 1_000_000;
const withLoadTimeout = <T>(url: string, response: Promise<T>) =>
  withTimeout(response, LOAD_TIMEOUT_MS, `"${url}" does not answer.`);

export const packageUrl = (file: string): string => PACKAGE_PREFIX + file;

interface LoadedImage extends Pixels {
  /** URL of the image, or its path on the phone. */
  readonly address: string;
}

/** Loads files and pictures. For a sound, returns only where it is, because the runtime plays it from there. */
export class MiniAssets implements AssetSource {
  readonly root: string;
  readonly storedFiles: StoredFiles;
  /** True if the runtime loads pictures only from the phone. vivo's staff says that about vivo. */
  private downloadsPictures = false;
  /** Pixels of all images that were kept since the start of the game. */
  private keptPixels = 0;

  constructor(
    private readonly server: string,
    private readonly machine: Machine,
  ) {
    this.root = `${server}/assets/`;
    this.storedFiles = new StoredFiles(machine);
  }

  refetchNextTime(url: string): void {
    this.storedFiles.discard(this.absoluteUrl(url));
  }

  async text(url: string): Promise<string> {
    return new TextDecoder().decode(await this.bytes(url));
  }

  async bytes(url: string): Promise<Uint8Array> {
    const path = await this.storedFiles.loadFile(this.absoluteUrl(url));
    const storedBytes = path && (await this.storedFiles.read(path));
    if (storedBytes) return storedBytes;
    const { status, bytes } = await withLoadTimeout(
      url,
      fetchBytes(this.machine, { url: this.absoluteUrl(url), method: 'GET' }).reply,
    );
    if (status !== 200) throw new Error(`"${url}" did not load: ${status}`);
    return bytes;
  }

  picture(url: string): Promise<TexturePage> {
    let path: string | undefined;
    let fetchedImage: Pixels | undefined;
    return pageFromImage(async () => {
      if (fetchedImage) return fetchedImage;
      const storedImage = path && (await this.readImage(path).catch(() => undefined));
      if (storedImage) return storedImage;
      const loadedImage = await this.loadImage(url);
      const { image, address } = loadedImage;
      path = address;
      if (address !== this.absoluteUrl(url) || !this.canKeep(image.width * image.height)) return loadedImage;
      this.keptPixels += image.width * image.height;
      // The game would stand still while this image is fetched again.
      fetchedImage = { image, free() {} };
      return fetchedImage;
    });
  }

  private canKeep(pixels: number): boolean {
    return pixels <= MAX_KEPT_IMAGE_PIXELS && this.keptPixels + pixels <= MAX_KEPT_PIXELS;
  }

  private async loadImage(url: string): Promise<LoadedImage> {
    if (url.startsWith(PACKAGE_PREFIX)) return this.readImage(url.slice(PACKAGE_PREFIX.length));
    const path = await this.storedFiles.loadFile(this.absoluteUrl(url));
    if (!path) return this.fetchImage(this.absoluteUrl(url));
    return this.readImage(path).catch(() => {
      this.storedFiles.remove(path);
      return this.fetchImage(this.absoluteUrl(url));
    });
  }

  /** Loads a picture that is not stored on the phone. If the runtime refuses its URL, downloads it first. */
  private async fetchImage(url: string): Promise<LoadedImage> {
    if (this.downloadsPictures) return this.downloadImage(url);
    return this.readImage(url).catch(async () => {
      const image = await this.downloadImage(url);
      this.downloadsPictures = true;
      return image;
    });
  }

  private async downloadImage(url: string): Promise<LoadedImage> {
    const path = await withLoadTimeout(url, this.storedFiles.download(url));
    if (!path) throw new Error(`The picture "${url}" did not load.`);
    return this.readImage(path);
  }

  /** Loads a picture from a URL or from a path on the phone. */
  private readImage(address: string): Promise<LoadedImage> {
    const image = this.machine.createImage();
    const free = () => {
      image.onload = image.onerror = () => {};
      // Frees the pixels at once. Runtimes may keep them long after the game has released the image.
      image.src = '';
    };
    const pixels = new Promise<LoadedImage>((resolve, reject) => {
      image.onload = () => resolve({ image, free, address });
      image.onerror = () => reject(new Error(`The picture "${address}" did not load.`));
      image.src = address;
    });
    return withLoadTimeout(address, pixels);
  }

  freePicture(page: TexturePage): void {
    freePage(page);
  }

  async sound(url: string): Promise<SoundFile> {
    const address = this.absoluteUrl(url);
    const path = await this.storedFiles.loadFile(address);
    if (!path) return { address, reload: undefined };
    const reload = () => {
      this.storedFiles.discard(address);
      return this.storedFiles.loadFile(address).then((newPath) => newPath ?? address);
    };
    return { address: path, reload };
  }

  skeleton(files: SkeletonFiles): unknown {
    return skeletonOf(files);
  }

  /** Returns an absolute address, because there is no page to which an address could be relative. */
  private absoluteUrl(url: string): string {
    return /^\w+:/.test(url) ? url : `${this.server}/${url}`;
  }
}
