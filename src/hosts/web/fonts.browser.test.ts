/*
 * Tests font loading and text measuring where the browser's own font functions are missing, fail
 * or refuse. The loading test replaces `fetch`, `FontFace` and `document.fonts`, so no real font
 * is involved. All replacements and ports are undone after each test, because they are global and
 * would reach the next one.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { WebFont } from '#engine/assets/formats';
import { retryNow } from '#framework/assets/retryUntilLoaded';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { CanvasMeasurer, faceOf, loadFonts } from './fonts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  resetPorts();
});

it('loads the other fonts if the browser refuses one, and retries a font that could not be loaded', async () => {
  const font = (family: string, later?: string): WebFont => ({
    family,
    weight: 800,
    file: `${family}.woff2`,
    size: 1,
    later,
  });
  const fonts = [font('First'), font('Refused'), font('Lost'), font('Later', '天')];
  vi.stubGlobal('fetch', () => Promise.resolve(new Response(JSON.stringify(fonts))));
  // Stands in for the browser's set of fonts: the replaced `add` and `delete` only change these
  // names.
  const added = new Set<string>();
  vi.spyOn(document.fonts, 'add').mockImplementation(({ family }) => {
    added.add(family);
    return document.fonts;
  });
  vi.spyOn(document.fonts, 'delete').mockImplementation(({ family }) => added.delete(family));
  let isLost = true;
  vi.stubGlobal(
    'FontFace',
    class {
      constructor(readonly family: string) {
        // Fonts fail in two ways here: 'Refused' throws in the constructor, whereas 'Lost' rejects
        // later in `load`.
        if (family === 'Refused') throw new SyntaxError('not a family');
      }
      /**
       * Never settles, so loading must depend on the result of `load` instead.
       */
      readonly loaded = new Promise(() => {});
      load = () => (this.family === 'Lost' && isLost ? Promise.reject(new Error('404')) : Promise.resolve(this));
    },
  );
  const log = vi.fn();
  connectPorts({ log });
  await loadFonts('fonts');
  expect([...added].sort()).toEqual(['First', 'Later']);
  expect(log).toHaveBeenCalledTimes(2);
  // Must change before `retryNow`, or the retry would fail again. The retry is asynchronous, hence
  // the `waitFor`.
  isLost = false;
  retryNow();
  await vi.waitFor(() => expect([...added].sort()).toEqual(['First', 'Later', 'Lost']));
});

it.each(['title', 'digits'])('the font family of "%s" is valid in every browser', (name) => {
  // An unquoted family name in CSS cannot have a word that begins with a digit, so each word of
  // the first family must start with a letter.
  const [family = ''] = faceOf(name).family.replaceAll('"', '').split(',');
  for (const word of family.split(' ')) expect(word).toMatch(/^[a-z]/i);
});

it('estimates the width of a text while the phone cannot measure it, and measures it later', () => {
  const style = { font: 'system', size: 50, lineHeight: 60, bold: true, letterSpacing: 2 };
  const expected = new CanvasMeasurer().width('iii', style);
  // A fresh measurer, so that the width measured above cannot come from anything it remembers. The
  // last check uses it again to show that an estimate is not kept.
  const measurer = new CanvasMeasurer();
  const measureText = vi.spyOn(CanvasRenderingContext2D.prototype, 'measureText').mockReturnValue(null as never);
  expect(measurer.width('iii', style)).toBeGreaterThan(expected);
  measureText.mockRestore();
  expect(measurer.width('iii', style)).toBe(expected);
});
