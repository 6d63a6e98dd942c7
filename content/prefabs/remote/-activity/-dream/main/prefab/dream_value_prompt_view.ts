import { node } from '#engine/prefab/builder';
import { bubble } from '../../../../../kit/marks';
import { icon, inline } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';
import { screen } from '../../../../../kit/view';

/** The bubble with the number of stars that the player needs for a reward. A tap closes it. */
export default screen('dream_value_prompt_view', { options: { maskOpacity: 0, destroyWhenClose: true } }, [
  node(
    'bg',
    {},
    [],
    [
      bubble('paper', { width: 190, height: 80, tail: 0, at: [0, 74] }, [
        inline('price', 8, { at: [0, 3] }, [
          icon('star', 46, {}, 'res_0'),
          text('count', '120', { ...type.number, size: 38 }),
        ]),
      ]),
    ],
  ),
]);
