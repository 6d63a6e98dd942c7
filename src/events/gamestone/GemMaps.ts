import { GameStoneModel } from '#config/generated/models';
import type { JsonAsset } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';

/** One gem below the ice. */
export interface Gem {
  readonly id: string;
  /** The blocks that cover it. */
  readonly occupy: readonly number[];
  readonly image: string;
  /** Its middle, from the middle of the map. */
  readonly anchorX: number;
  readonly anchorY: number;
  /** Degrees. */
  readonly rotate: number;
}

/** A square of cells, row by row from the left top: 1 is a block of ice. */
export interface GemMap {
  readonly ground: { readonly data: readonly number[] };
  readonly stones: readonly Gem[];
}

const FOLDER = 'remote/-activity/-gamestone/main/levels';

/** The maps of the mine by their numbers. Those that did not come are asked for again at the next opening. */
export class GemMaps extends Map<number, GemMap> {
  /** Nothing to wait for once all are there. */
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
      Logger.error(`The map ${path} did not come.`, error);
    }
  }
}

function mapOf({ json }: JsonAsset): GemMap {
  const { ground, stones = [] } = json as Partial<GemMap>;
  if (!ground) throw new Error('It has no "ground".');
  return { ground: { data: ground.data ?? [] }, stones };
}
