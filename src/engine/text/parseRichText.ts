/**
 * Turns text with tags into a flat list of parts, each with a complete style. The tags are read
 * from left to right with a stack of open tags. Each entry holds the style before it with its own
 * tag applied, so removing an entry brings back the earlier style. Entities are decoded only after
 * the tags have been found, so an escaped bracket can't form a tag.
 */
export interface RichStyle {
  /** True to use the font for titles. */
  readonly bold: boolean;
  readonly fontSize: number;
  readonly color: number;
  readonly outline: { readonly color: number; readonly width: number } | undefined;
}

export interface StyledText {
  readonly text: string;
  readonly style: RichStyle;
}

const TAG_PATTERN = /<(\/?)(color|size|b|outline|br|i|u)\b([^<>]*)>/gi;
const ENTITIES: { readonly [name: string]: string } = {
  lt: '<',
  gt: '>',
  amp: '&',
  quot: '"',
  apos: "'",
  nbsp: '\u00a0',
};

/** Splits a text at its tags into parts that each have one style. Unknown tags stay in the text. */
export function parseRichText(text: string, baseStyle: RichStyle): readonly StyledText[] {
  const pieces: StyledText[] = [];
  const openTags: { readonly tag: string; readonly style: RichStyle }[] = [];
  const styleNow = (): RichStyle => openTags.at(-1)?.style ?? baseStyle;
  const add = (piece: string): void => {
    if (piece) pieces.push({ text: decodeEntities(piece), style: styleNow() });
  };
  let from = 0;
  for (const found of text.matchAll(TAG_PATTERN)) {
    const [whole, closing, name = '', values = ''] = found;
    add(text.slice(from, found.index));
    from = found.index + whole.length;
    const tag = name.toLowerCase();
    if (tag === 'br') add('\n');
    else if (!closing) openTags.push({ tag, style: applyTag(styleNow(), tag, values) });
    else {
      const index = openTags.findLastIndex((each) => each.tag === tag);
      // Also closes the tags that were opened later: with b, color and size open, closing color
      // leaves only b. A closing tag without an open one is ignored.
      if (index >= 0) openTags.splice(index);
    }
  }
  add(text.slice(from));
  return pieces;
}

function applyTag(style: RichStyle, tag: string, values: string): RichStyle {
  switch (tag) {
    case 'color':
      return { ...style, color: parseColor(values) ?? style.color };
    case 'size': {
      // Without a number in the tag this is NaN, which fails the comparison and keeps the old
      // size.
      const size = Number(/=\s*"?(\d+(?:\.\d+)?)/.exec(values)?.[1]);
      return size > 0 ? { ...style, fontSize: size } : style;
    }
    case 'b':
      return { ...style, bold: true };
    case 'outline': {
      const width = Number(/width\s*=\s*"?(\d+(?:\.\d+)?)/.exec(values)?.[1] ?? 2);
      // A width such as 2 can't be taken for the color, because parseColor needs six hexadecimal
      // digits.
      return { ...style, outline: { color: parseColor(values) ?? 0xffffff, width } };
    }
    default:
      return style;
  }
}

function parseColor(values: string): number | undefined {
  // Two more digits are accepted but dropped: =#ff8000cc gives 0xff8000.
  const digits = /=\s*"?#?([0-9a-f]{6})(?:[0-9a-f]{2})?\b/i.exec(values)?.[1];
  return digits === undefined ? undefined : Number.parseInt(digits, 16);
}

const decodeEntities = (text: string): string => text.replace(/&(\w+);/g, (whole, name) => ENTITIES[name] ?? whole);
