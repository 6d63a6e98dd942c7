import { GameStoneModel } from '#config/generated/models';
import type { JsonAsset } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';

export interface Gem {
  readonly id: string;
  /** Indexes of the blocks that cover the gem. */
  readonly occupy: readonly number[];
  readonly image: string;
  /** Position of the gem's center, relative to the center of the map. */
  readonly anchorX: number;
  readonly anchorY: number;
  /** Rotation in degrees. */
  readonly rotate: number;
}

/** A square map. `data` contains its cells row by row from the top left. 1 is a block of ice. */
export interface GemMap {
  readonly ground: { readonly data: readonly number[] };
  readonly stones: readonly Gem[];
}

const FOLDER = 'remote/-activity/-gamestone/main/levels';

/** The maps of the gem mine, by their number. Each call of `load()` requests only the missing maps. */
export class GemMaps extends Map<number, GemMap> {
  /** Loads the missing maps. Returns undefined if all maps are already loaded. */
  load(): Promise<unknown> | undefined {
    const missing = GameStoneModel.modelsArray.filter(({ level }) => !this.has(level));
    return missing.length ? Promise.all(missing.map(({ level }) => this.loadMap(level))) : undefined;
  }

  private async loadMap(level: number): Promise<void> {
    const path = `${FOLDER}/level${level}`;
    try {
      const assets = Entry.getManager(AssetsManager);
      const file = await assets?.loadJsonAsync(path);
      if (!file) return;
      this.set(level, mapOf(file));
      assets?.releaseAsset(path, 'json');
      Logger.debug(`load json ${path}`);
    } catch (error) {
      Logger.error(`The map ${path} could not be loaded.`, error);
    }
  }
}

function mapOf({ json }: JsonAsset): GemMap {
  const { ground, stones = [] } = json as Partial<GemMap>;
  if (!ground) throw new Error('The file of the map has no "ground".');
  return { ground: { data: ground.data ?? [] }, stones };
}
