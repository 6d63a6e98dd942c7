/** Where a row class keeps the rows of its table. */
export interface ConfigTable<Row> {
  /** By id; the later row wins where two share one. */
  readonly modelsMap: Map<string, Row>;
  /** In the table's order. */
  modelsArray: Row[];
}

/** A row of a config table. The row classes are made from schema/tables.tsv. */
export abstract class BaseConfigModel {
  id = '';

  static getModelById<Row>(this: ConfigTable<Row>, id: string): Row | undefined {
    return this.modelsMap.get(id);
  }

  static getModelByIndex<Row>(this: ConfigTable<Row>, index: number): Row | null {
    return this.modelsArray[index] ?? null;
  }

  /** Empties the table; a list taken before keeps its rows. */
  static clear<Row>(this: ConfigTable<Row>): void {
    this.modelsArray = [];
    this.modelsMap.clear();
  }

  /** Fills the row from its wire record. */
  abstract fromJSON(record: object): void;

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
