const HIDDEN = '***';

/**
 * Returns a function that replaces secrets with "***", so that a value can be logged. `fields` are the names of the
 * secret fields. The function finds them in objects, JSON texts and URLs. If a field is secret only in one type of
 * message, `fields` contains both names, such as "NcLogin.data".
 * The function never changes the original value.
 */
export function redactorFor(fields: readonly string[]): (value: unknown) => unknown {
  const secret = new Set(fields.map((field) => field.toLowerCase()));
  const messages = new Set(fields.map((field) => field.split('.', 1)[0]));
  const names = [...secret].map((field) => field.replace(/[^\w]/g, '\\$&')).join('|');
  const inText =
    names && new RegExp(`((?:^|[^\\w])(?:${names})(?:\\\\?["'])?\\s*[=:]\\s*(?:\\\\?["'])?)[^\\s"'\\\\&,;}\\]]+`, 'gi');

  const text = (value: string): string => (inText ? value.replace(inText, `$1${HIDDEN}`) : value);

  const visit = (value: unknown, seen: Map<object, unknown>): unknown => {
    if (typeof value === 'string') return text(value);
    if (typeof value !== 'object' || value === null || ArrayBuffer.isView(value)) return value;
    if (seen.has(value)) return seen.get(value);
    if (value instanceof Error) return error(value);
    if (Array.isArray(value)) return copy(value, [], seen);
    if (value instanceof Map) return visit(Object.fromEntries(value), seen);
    return copy(value, {}, seen);
  };

  const error = (value: Error): Error => {
    const shown = text(value.message);
    const stack = text(value.stack ?? '');
    if (shown === value.message && stack === (value.stack ?? '')) return value;
    return Object.assign(new Error(shown), { name: value.name, stack });
  };

  const copy = (value: object, into: Record<string, unknown> | unknown[], seen: Map<object, unknown>): unknown => {
    seen.set(value, into);
    let changed = false;
    const { $typeName: message = '' } = value as { readonly $typeName?: string };
    const prefix = messages.has(message) ? `${message}.` : undefined;
    for (const [key, each] of Object.entries(value)) {
      const isSecret = secret.has(key.toLowerCase()) || (prefix && secret.has((prefix + key).toLowerCase()));
      const shown = isSecret && each !== undefined ? HIDDEN : visit(each, seen);
      changed ||= shown !== each;
      (into as Record<string, unknown>)[key] = shown;
    }
    if (changed) return into;
    seen.set(value, value);
    return value;
  };

  return (value) => visit(value, new Map());
}
