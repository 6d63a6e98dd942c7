/*
 * Follows one registered object through changes of its variant and records the picture name it
 * would show at each `onRefresh`.
 */
import { expect, test } from 'vitest';
import { VariantManager, type VariantObject, VariantType } from './VariantManager';

test('updates a picture once when its variant changes', () => {
  const variants = new VariantManager();
  const shown: (string | undefined)[] = [];
  const icon: VariantObject = {
    interpolator: undefined,
    onRefresh: () => shown.push(icon.interpolator?.(VariantType.ICON_VIDEO)),
  };
  variants.registerVariantObject(icon, VariantType.ICON_VIDEO);
  // Registering twice must not add a second entry, or each refresh would record the name twice.
  variants.registerVariantObject(icon, VariantType.ICON_VIDEO);
  variants.setVariant('', VariantType.ICON_VIDEO);
  variants.refresh(VariantType.ICON_VIDEO);
  variants.setVariant('tt', VariantType.ICON_VIDEO);
  // The variant is already "tt", so no refresh follows. After unregistering, "nb" does not reach
  // the icon either.
  variants.setVariant('tt', VariantType.ICON_VIDEO);
  variants.unregisterVariantObject(icon, VariantType.ICON_VIDEO);
  variants.setVariant('nb', VariantType.ICON_VIDEO);
  expect(shown).toEqual(['icon_video', 'icon_video_tt']);
});
