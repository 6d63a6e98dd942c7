export interface RichStyle {
  /** Written in the letters of titles. */
  readonly bold: boolean;
  readonly fontSize: number;
  readonly color: number;
  readonly outline: { readonly color: number; readonly width: number } | undefined;
}

export interface StyledText {
  readonly text: string;
  readonly style: RichStyle;
}

const MARK = /<(\/?)(color|size|b|outline|br|i|u)\b([^<>]*)>/gi;
const SIGNS: { readonly [name: string]: string } = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'", nbsp: '\u00a0' };

/** Splits a text at its marks. What is no known mark stays as it is written; a broken one changes nothing. */
export function parseRichText(text: string, plain: RichStyle): readonly StyledText[] {
  const pieces: StyledText[] = [];
  const open: { readonly mark: string; readonly style: RichStyle }[] = [];
  const styleNow = (): RichStyle => open.at(-1)?.style ?? plain;
  const add = (piece: string): void => {
    if (piece) pieces.push({ text: readSigns(piece), style: styleNow() });
  };
  let from = 0;
  for (const found of text.matchAll(MARK)) {
    const [whole, closing, name = '', values = ''] = found;
    add(text.slice(from, found.index));
    from = found.index + whole.length;
    const mark = name.toLowerCase();
    if (mark === 'br') add('\n');
    else if (!closing) open.push({ mark, style: styled(styleNow(), mark, values) });
    else {
      const index = open.findLastIndex((each) => each.mark === mark);
      if (index >= 0) open.splice(index);
    }
  }
  add(text.slice(from));
  return pieces;
}

function styled(style: RichStyle, mark: string, values: string): RichStyle {
  switch (mark) {
    case 'color':
      return { ...style, color: colorIn(values) ?? style.color };
    case 'size': {
      const size = Number(/=\s*"?(\d+(?:\.\d+)?)/.exec(values)?.[1]);
      return size > 0 ? { ...style, fontSize: size } : style;
    }
    case 'b':
      return { ...style, bold: true };
    case 'outline': {
      const width = Number(/width\s*=\s*"?(\d+(?:\.\d+)?)/.exec(values)?.[1] ?? 2);
      return { ...style, outline: { color: colorIn(values) ?? 0xffffff, width } };
    }
    default:
      return style;
  }
}

function colorIn(values: string): number | undefined {
  const digits = /=\s*"?#?([0-9a-f]{6})(?:[0-9a-f]{2})?\b/i.exec(values)?.[1];
  return digits === undefined ? undefined : Number.parseInt(digits, 16);
}

const readSigns = (text: string): string => text.replace(/&(\w+);/g, (whole, name) => SIGNS[name] ?? whole);
