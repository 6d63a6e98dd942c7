/*
 * Writes source code from the list of tables: `configProto` makes the Protobuf messages in which
 * tables are sent, and `modelsSource` makes the classes in which the game keeps their rows. Both
 * work from the same columns, so a field of a message and the property that it fills belong
 * together. Lists travel as one text, and the generated classes split them again.
 */
import { type Column, rowName, type Table, wireName } from './tables';

/** Protobuf type for each kind of column. A list is sent as one text, with commas between its values. */
const wireTypes = { text: 'string', number: 'double', flag: 'bool', texts: 'string', numbers: 'string' } as const;
const fieldTypes = {
  text: 'string',
  number: 'number',
  flag: 'boolean',
  texts: 'string[]',
  numbers: 'number[]',
} as const;
/**
 * These are pieces of source code, not values: `"''"` puts an empty text literal into the class.
 */
const defaults = { text: "''", number: '0', flag: 'false', texts: '[]', numbers: '[]' } as const;

export function configProto(tables: readonly Table[]): string {
  // Field numbers follow the order of the tables, starting at 1. A table inserted in the middle
  // moves the numbers of all later ones, so packed bytes and generated code must come from the
  // same list.
  const lists = tables.map((table, at) => `  repeated ${rowName(table.name)}Row ${table.name} = ${at + 1};`).join('\n');
  const rows = tables.map((table) => {
    // The id has number 1, so the first column gets 2.
    const fields = table.columns
      .map((column, at) => `  ${wireTypes[column.kind]} ${column.name} = ${at + 2};\n`)
      .join('');
    return `message ${rowName(table.name)}Row {\n  string id = 1;\n${fields}}\n`;
  });
  return [
    'syntax = "proto3";\n',
    `// The packaged tables.\nmessage ClientConfig {\n${lists}\n}\n`,
    `// Tables that the server changes; those it leaves out stay.\nmessage NsGameConfig {\n${lists}\n}\n`,
    ...rows,
  ].join('\n');
}

/** Returns the line that reads a column, or undefined if `BaseConfigModel` can copy its value. */
function readColumn({ name, kind }: Column): string | undefined {
  const value = `row.${wireName(name)}`;
  if (kind === 'texts') return `    this.${name} = splitTexts(${value});\n`;
  if (kind === 'numbers') return `    this.${name} = splitNumbers(${value});\n`;
  // The base class copies fields by their name, so a column needs its own line if its name in the
  // message differs.
  return name === wireName(name) ? undefined : `    this.${name} = ${value};\n`;
}

function modelSource(table: Table): string {
  const name = `${rowName(table.name)}Model`;
  const row = `${rowName(table.name)}Row`;
  const fields = table.columns
    .map((column) => `  ${column.name}: ${fieldTypes[column.kind]} = ${defaults[column.kind]};\n`)
    .join('');
  const reads = table.columns.map((column) => readColumn(column) ?? '').join('');
  // Without lines to read, the class gets no `fromJSON` of its own. Otherwise the base class
  // copies first, and then the lines replace the list texts by arrays.
  const reader = reads && `\n  override fromJSON(row: pb.${row}): void {\n    super.fromJSON(row);\n${reads}  }\n`;
  return `export class ${name} extends BaseConfigModel {
  static readonly modelsMap = new Map<string, ${name}>();
  static modelsArray: ${name}[] = [];
${fields && `\n${fields}`}${reader}}
`;
}

export function modelsSource(tables: readonly Table[]): string {
  const entries = tables.map((table) => `  ${table.name}: ${rowName(table.name)}Model,`).join('\n');
  return `// Made from schema/tables.tsv by npm run generate.
import type * as pb from '#schema/generated/config_pb';
import { BaseConfigModel, splitNumbers, splitTexts } from '../BaseConfigModel';

${tables.map(modelSource).join('\n')}
/** Every table with its row class, in the order in which tables are refilled. */
export const configModels = {
${entries}
};
`;
}
