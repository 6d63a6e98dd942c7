import { DOMAdapter } from 'pixi.js';
import type { WebFont } from '#engine/assets/formats';
import type { TextMeasurer, TextStyle } from '#engine/Host';
import { startRetriedLoad } from '#framework/assets/retryUntilLoaded';
import { estimateTextWidth } from '../estimateTextWidth';
import { fetchDecoded } from './fetchFile';

const DEVICE_FONTS = '"PingFang SC", "Microsoft YaHei", "Noto Sans CJK SC", system-ui, sans-serif';

interface Face {
  readonly weight: number;
  readonly family: string;
  /** Distance from the baseline to the middle of the letters, as a fraction of the font size. */
  readonly middle: number;
}

const HEAVY: Face = { weight: 900, family: `"Noto Sans SC", ${DEVICE_FONTS}`, middle: 0.38 };
const faces: { readonly [name: string]: Face } = {
  title: HEAVY,
  body: { ...HEAVY, weight: 700 },
  digits: { weight: 800, family: `Baloo, ${HEAVY.family}`, middle: 0.31 },
  system: { weight: 700, family: DEVICE_FONTS, middle: 0.38 },
};

export const faceOf = (font: string): Face => faces[font] ?? HEAVY;

export const cssFont = (font: string, size: number): string => {
  const { weight, family } = faceOf(font);
  return `${weight} ${size}px ${family}`;
};

/**
 * Makes the widths of letters exactly proportional to the font size, so that a painted text is as wide as its layout.
 */
export function useExactWidths(context: CanvasRenderingContext2D): void {
  context.textRendering = 'geometricPrecision';
}

/**
 * Returns the width of a text in the current font of the context. undefined on iPhones while a call covers a game in
 * WeChat.
 */
export const measureWidth = (context: CanvasRenderingContext2D, text: string): number | undefined =>
  (context.measureText(text) as TextMetrics | null)?.width;

const MEASURED_SIZE = 100;
const MAX_WIDTHS = 5000;

/** Measures texts on a canvas that is never visible. */
export class CanvasMeasurer implements TextMeasurer {
  private readonly context: CanvasRenderingContext2D;
  private widths = new Map<string, number>();

  constructor() {
    const context = (DOMAdapter.get().createCanvas() as HTMLCanvasElement).getContext('2d');
    if (!context) throw new Error('The browser gives no canvas to measure texts on.');
    this.context = context;
    useExactWidths(context);
  }

  width(text: string, { font, size, letterSpacing }: TextStyle): number {
    const width = this.measure(font, text) ?? estimateTextWidth(text, MEASURED_SIZE);
    return (width / MEASURED_SIZE) * size + (letterSpacing ? [...text].length * letterSpacing : 0);
  }

  /** Returns the width with the font size `MEASURED_SIZE`, or undefined if the text cannot be measured now. */
  private measure(font: string, text: string): number | undefined {
    const key = `${font}|${text}`;
    const knownWidth = this.widths.get(key);
    if (knownWidth !== undefined) return knownWidth;
    if (this.widths.size >= MAX_WIDTHS) this.widths = new Map();
    this.context.font = cssFont(font, MEASURED_SIZE);
    const width = measureWidth(this.context, text);
    if (width !== undefined) this.widths.set(key, width);
    return width;
  }

  /** Forgets the measured widths. Must be called when more fonts were loaded. */
  clearCache(): void {
    this.widths.clear();
  }
}

const unicodeRangeOf = (letters: string): string =>
  [...letters].map((letter) => `U+${letter.codePointAt(0)?.toString(16)}`).join();

const always = () => true;

/**
 * Loads the fonts for the start of the game. Resolves after one attempt, even if it has failed. The browser loads the
 * other fonts when a text needs them.
 */
export async function loadFonts(folder: string): Promise<void> {
  const load = async () => {
    const fonts = await fetchDecoded(
      `${folder}/fonts.json`,
      async ({ bytes }): Promise<readonly WebFont[]> => JSON.parse(new TextDecoder().decode(bytes)),
    );
    await Promise.all(
      fonts.map((font) => (font.later ? registerFont(folder, font) : fetchFont(folder, font).firstAttempt)),
    );
  };
  await startRetriedLoad('The list of fonts', load, always).firstAttempt;
}

const descriptorsOf = ({ weight, later }: WebFont): FontFaceDescriptors => ({
  weight: `${weight}`,
  ...(later && { unicodeRange: unicodeRangeOf(later) }),
});

function fetchFont(folder: string, font: WebFont) {
  const { family, file } = font;
  const load = async () => {
    const face = await fetchDecoded(`${folder}/${file}`, ({ bytes }) =>
      new FontFace(family, bytes, descriptorsOf(font)).load(),
    );
    document.fonts.add(face);
    // The browser sends this event only for fonts that it has loaded itself.
    document.fonts.dispatchEvent(new Event('loadingdone'));
  };
  return startRetriedLoad(`The font "${file}"`, load, always);
}

function registerFont(folder: string, font: WebFont): void {
  const { family, file } = font;
  const face = new FontFace(family, `url("${folder}/${file}")`, descriptorsOf(font));
  document.fonts.add(face);
  face.loaded.catch(() => {
    // The browser never tries the same font again, so the game loads it.
    document.fonts.delete(face);
    fetchFont(folder, font);
  });
}
