// The picture on the wall of the kiosk above the board. Each cup has its own.

import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';

export const cupWall = (id: '1450001' | '1450002'): NodeDraft =>
  node(`wall_${id}`, { size: [750, 340] }, [
    part(Sprite, {
      sizeMode: SpriteSize.Custom,
      spriteFrame: asset('spriteFrame', atlasFrame(`remote/-cup/wall/textures/wall_${id}`, 'wall')),
    }),
    part(Widget, { top: 112, mode: AlignMode.Always }),
  ]);
