/** The layers of the shelves, the lowest first: things of a kind lie together. */
export const LAYERS = [
  'section_bg_layer',
  'item_bg_layer',
  'prop_img_layer',
  'label_layer',
  'button_layer',
  'button_box',
  'button_label_box',
] as const;
