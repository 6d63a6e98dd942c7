/** Static members of a row class. They hold the rows of its table. */
export interface ConfigTable<Row> {
  /** Rows by id. If two rows have the same id, the map contains the later one. */
  readonly modelsMap: Map<string, Row>;
  /** All rows, in the order of the table. */
  modelsArray: Row[];
}

/** Base class for the rows of a config table. The row classes are generated from schema/tables.tsv. */
export abstract class BaseConfigModel {
  id = '';

  static getModelById<Row>(this: ConfigTable<Row>, id: string): Row | undefined {
    return this.modelsMap.get(id);
  }

  static getModelByIndex<Row>(this: ConfigTable<Row>, index: number): Row | null {
    return this.modelsArray[index] ?? null;
  }

  /** Removes all rows. Arrays that were read from `modelsArray` before keep their rows. */
  static clear<Row>(this: ConfigTable<Row>): void {
    this.modelsArray = [];
    this.modelsMap.clear();
  }

  /** Copies the fields of a decoded protobuf message into this row. Row classes with lists override it. */
  fromJSON(record: object): void {
    for (const name of Object.keys(this)) Reflect.set(this, name, Reflect.get(record, name));
  }

  addModelsById(id: string, row: this): void {
    this.table.modelsMap.set(id, row);
  }

  addModelsInArray(row: this): void {
    this.table.modelsArray.push(row);
  }

  private get table(): ConfigTable<this> {
    return this.constructor as unknown as ConfigTable<this>;
  }
}

export function splitTexts(text: string): string[] {
  return text === '' ? [] : text.split(',');
}

export function splitNumbers(text: string): number[] {
  return text === '' ? [] : text.split(',').map(Number);
}
