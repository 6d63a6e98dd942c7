/** Returns `all` without the items in `gone`. Each item in `gone` removes one of its kind. */
export function without(all: readonly string[], gone: readonly string[]): string[] {
  const left = [...all];
  for (const id of gone) {
    const at = left.indexOf(id);
    if (at >= 0) left.splice(at, 1);
  }
  return left;
}
