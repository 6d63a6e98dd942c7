/** Layers of the goods page, from the lowest to the highest. Parts of the same kind share a layer. */
export const LAYERS = [
  'section_bg_layer',
  'item_bg_layer',
  'prop_img_layer',
  'label_layer',
  'button_layer',
  'button_box',
  'button_label_box',
] as const;
