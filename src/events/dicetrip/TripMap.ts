import type { JsonAsset } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';

/** Size of the map, in the coordinates of the map files. */
export const MonopolyBGSize = { width: 1255, height: 1670 } as const;

type FieldKind = 'g' | 's' | 'e';

export interface Field {
  readonly id: string;
  /** 's' for the start, 'e' for the end, 'g' for all other fields. */
  readonly kind: FieldKind;
  /** Center of the field, relative to the center of the board. y points upwards. */
  readonly x: number;
  readonly y: number;
}

/** The parts of a file from the Tiled map editor that the game reads. */
interface TiledMap {
  readonly layers?: readonly {
    readonly type?: string;
    readonly name?: string;
    readonly objects?: readonly TiledObject[];
  }[];
}

interface TiledObject {
  /** Number and kind of the field, such as "12_g". */
  readonly name?: string;
  /** Lower left corner of the field, relative to the upper left corner of the map. y points downwards. */
  readonly x?: number;
  readonly y?: number;
  readonly width?: number;
  readonly height?: number;
}

const FOLDER = 'remote/-activity/-christmas/map/';

/** The fields of a board. They form a circle, so the first field follows the last one. */
export class TripMap {
  /** The fields, in the order in which the players pass them. */
  readonly fields: readonly Field[];
  private readonly fieldIndexes: ReadonlyMap<string, number>;

  constructor(file: TiledMap) {
    const layer = file.layers?.find(({ type, name }) => type === 'objectgroup' && name === 'map');
    this.fields = (layer?.objects ?? []).flatMap(fieldOf).sort((a, b) => Number(a.id) - Number(b.id));
    this.fieldIndexes = new Map(this.fields.map(({ id }, i) => [id, i]));
  }

  /** Rejects if the file can't be loaded or has no fields. */
  static async load(name: string): Promise<TripMap> {
    const assets = Entry.getManager(AssetsManager);
    const file: JsonAsset | undefined = await assets?.loadJsonAsync(FOLDER + name);
    if (!file) throw new Error(`The map "${name}" could not be loaded.`);
    const map = new TripMap(file.json as TiledMap);
    assets?.releaseAsset(FOLDER + name, 'json');
    if (!map.fields.length) throw new Error(`The map "${name}" has no fields.`);
    return map;
  }

  /** Returns the index of a field, or -1 if the field is not on this map. */
  indexOf(field: string): number {
    return this.fieldIndexes.get(field) ?? -1;
  }

  /** Returns the field with this id. If the id is unknown, returns the first field. */
  at(field: string): Field | undefined {
    return this.fields[Math.max(0, this.indexOf(field))];
  }

  /** Returns the ids of the next `steps` fields after `from`. */
  nextFields(from: string, steps: number): readonly string[] {
    const start = Math.max(0, this.indexOf(from));
    return Array.from({ length: steps }, (_, i) => this.fields[(start + i + 1) % this.fields.length]?.id ?? '');
  }
}

function fieldOf({ name = '', x = 0, y = 0, width = 0, height = 0 }: TiledObject): Field | [] {
  const [id, kind] = name.split('_');
  if (!id) return [];
  return {
    id,
    kind: kind === 's' || kind === 'e' ? kind : 'g',
    x: x - MonopolyBGSize.width / 2 + width / 2,
    y: MonopolyBGSize.height / 2 - y + height / 2,
  };
}
