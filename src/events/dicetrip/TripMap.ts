import type { JsonAsset } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';

/** The picture under the fields, as maps are measured. */
export const MonopolyBGSize = { width: 1255, height: 1670 } as const;

type FieldKind = 'g' | 's' | 'e';

export interface Field {
  readonly id: string;
  /** On the way, its start or its end. */
  readonly kind: FieldKind;
  /** Its middle, from the middle of the board, y up. */
  readonly x: number;
  readonly y: number;
}

/** A file of the Tiled map editor, as far as it is read. */
interface TiledMap {
  readonly layers?: readonly {
    readonly type?: string;
    readonly name?: string;
    readonly objects?: readonly TiledObject[];
  }[];
}

interface TiledObject {
  /** "12_g": its number and its kind. */
  readonly name?: string;
  /** The lower left corner, from the left top of the picture, y down. */
  readonly x?: number;
  readonly y?: number;
  readonly width?: number;
  readonly height?: number;
}

const FOLDER = 'remote/-activity/-christmas/map/';

/** The way around a board: behind the last field comes the first one again. */
export class TripMap {
  /** In the order of the way. */
  readonly fields: readonly Field[];
  private readonly places: ReadonlyMap<string, number>;

  constructor(file: TiledMap) {
    const layer = file.layers?.find(({ type, name }) => type === 'objectgroup' && name === 'map');
    this.fields = (layer?.objects ?? []).flatMap(fieldOf).sort((a, b) => Number(a.id) - Number(b.id));
    this.places = new Map(this.fields.map(({ id }, i) => [id, i]));
  }

  /** Rejects when it does not come. */
  static async load(name: string): Promise<TripMap> {
    const assets = Entry.getManager(AssetsManager);
    const file: JsonAsset | undefined = await assets?.loadJsonAsync(FOLDER + name);
    if (!file) throw new Error(`The map "${name}" did not come.`);
    const map = new TripMap(file.json as TiledMap);
    assets?.releaseAsset(FOLDER + name, 'json');
    if (!map.fields.length) throw new Error(`The map "${name}" has no fields.`);
    return map;
  }

  /** -1 for a field that is not on it. */
  indexOf(field: string): number {
    return this.places.get(field) ?? -1;
  }

  /** An unknown field is the first one: nobody stands beside the way. */
  at(field: string): Field | undefined {
    return this.fields[Math.max(0, this.indexOf(field))];
  }

  /** The next fields, one after another. */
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
