import { basename } from 'node:path';
import type { SourceFile } from './imports';

/** This event can't be deleted, because code outside of the events uses it by name. */
const PERMANENT_EVENT = 'src/events/cups/';
/** Contains the types of the managers and controllers that other files find by name. */
const GENERATED_TYPES = 'src/game/generated/types.ts';
const DECLARED =
  /^declare module '#framework\/[\w/]+' \{\n {2}interface (?:Controllers|Managers|Statics|EventPayloads) \{\n(.*?)^ {2}\}/gms;
const MEMBER = /^ {4}\[?([\w.]+)\]?:/gm;
const REFERENCE = /\bget(?:Controller|Manager|Static)\('(\w+)'\)|\b(EventName\.\w+)/g;

/**
 * Returns errors if code outside of src/events uses an event, because events must be deletable. Ignores the cups and
 * src/game/generated.
 */
export function* findOutsideReferences(files: ReadonlyMap<string, SourceFile>): Iterable<string> {
  const owners = new Map<string, string>();
  for (const { target } of files.get(GENERATED_TYPES)?.imports ?? [])
    if (isDeletable(target)) owners.set(basename(target, '.ts'), target);
  for (const [file, { text }] of files) {
    if (!isDeletable(file)) continue;
    for (const [, members = ''] of text.matchAll(DECLARED))
      for (const [, name = ''] of members.matchAll(MEMBER)) owners.set(name, file);
  }
  for (const [file, { text, imports }] of files) {
    if (file.startsWith('src/events/') || file.startsWith('src/game/generated/')) continue;
    for (const { target } of imports) if (isDeletable(target)) yield `${file} imports ${target}, which can be deleted.`;
    for (const [, className, eventName] of text.matchAll(REFERENCE)) {
      const name = className ?? eventName ?? '';
      const owner = owners.get(name);
      if (owner)
        yield `${file} uses ${name}, which is deleted with ${owner}. Declare a hook here, and let the event attach to it.`;
    }
  }
}

const isDeletable = (file: string): boolean => file.startsWith('src/events/') && !file.startsWith(PERMANENT_EVENT);
