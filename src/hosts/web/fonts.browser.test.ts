import { afterEach, expect, it, vi } from 'vitest';
import type { WebFont } from '#engine/assets/formats';
import { faceOf, loadFonts } from './fonts';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('one face that this browser refuses takes no other along', async () => {
  const font = (family: string, later?: string): WebFont => ({
    family,
    weight: 800,
    file: `${family}.woff2`,
    size: 1,
    later,
  });
  const fonts = [font('First'), font('Refused'), font('Lost'), font('Later', '天')];
  vi.stubGlobal('fetch', () => Promise.resolve(new Response(JSON.stringify(fonts))));
  const added: string[] = [];
  vi.spyOn(document.fonts, 'add').mockImplementation(({ family }) => {
    added.push(family);
    return document.fonts;
  });
  vi.stubGlobal(
    'FontFace',
    class {
      constructor(readonly family: string) {
        if (family === 'Refused') throw new SyntaxError('not a family');
      }
      load = () => (this.family === 'Lost' ? Promise.reject(new Error('404')) : Promise.resolve(this));
    },
  );
  const told: string[] = [];
  await loadFonts('fonts', (message) => told.push(message));
  expect(added.sort()).toEqual(['First', 'Later']);
  expect(told).toHaveLength(2);
});

it.each(['title', 'digits'])('the family of "%s" is a name that every browser takes', (name) => {
  const [family = ''] = faceOf(name).family.replaceAll('"', '').split(',');
  for (const word of family.split(' ')) expect(word).toMatch(/^[a-z]/i);
});
