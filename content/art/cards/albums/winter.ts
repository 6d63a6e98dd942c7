// Card scenes of season s0003: winter in the mountains.
import type { AlbumScenes } from '../scene';

export const winter: AlbumScenes = {
  /** 第一场雪: the first snow */
  1310301: {
    cover: 'snow snowy snow | ⛄ 30 10 112 | 🐰 -36 8 112 up',
    cards: [
      'cabin lamp | 🐱 34 8 116 up | ❄️ -34 104 44 air | ☕ -50 8 36',
      'snow morning | 🐾 -44 20 44 r20 | 🐾 -6 44 34 r14 | 🐾 24 62 26 r10 | 🐇 52 70 36',
      'snow noon | ⛄ -16 10 128 | 🥕 52 10 48 r20 | 🐇 66 8 34',
      'cabin lamp | 🐨 -30 8 124 hug | 🧣 34 8 96 | 🧶 72 6 36',
      'snow noon snow | ⚪ 24 8 120 | 🐶 -52 8 96 point',
      'snow snowy snow | 🐻 -18 6 138 | ⏰ 50 8 48 | 💤 48 116 34 air',
      'snow golden | 🐿️ -20 10 108 | 🌰 42 10 52 | 🌰 68 8 32',
      'peak noon | 🛷 4 16 116 r-8 | ✉️ 8 62 52 air r10 | 💨 -64 20 36',
      'peak golden snow rays | 🐰 -36 8 108 up | 🦊 38 8 112 wide | 🌲 80 -10 110 near',
    ],
  },
  /** 小木屋厨房: the kitchen in the cabin */
  1310302: {
    cover: 'cabin lamp steam | 🍲 0 10 112 | 🐱 -56 20 90 | 🔥 60 8 50 glow',
    cards: [
      'snow morning | 🪵 -24 10 86 r-8 | 🪓 40 12 84 r18',
      'cabin lamp steam | 🐷 -24 8 128 up | 🍠 38 96 54 air r20 | 🔥 54 8 48 glow',
      'cabin lamp steam | 🍲 -18 10 116 | 🎃 56 8 56 | 🥄 10 92 50 air r30',
      'kitchen golden | 🍪 -36 50 50 over r-14 | 🍪 8 54 44 over r10 | 🍪 46 58 38 over air r24 | 🐸 -10 86 74 up',
      'cabin lamp | 🧀 -32 10 84 | 🐭 40 8 112 point',
      'cabin lamp steam | ☕ -36 12 88 | ☕ 38 12 88 flip | 🍫 2 6 38 r14',
      'cabin lamp | 🐈 -26 8 92 | 🔥 44 8 78 glow | 💤 -34 108 34 air',
      'kitchen snowy snow | 🐻 -14 18 138 up | 🥣 46 48 56 over | 🥚 -60 48 24 over',
      'cabin golden steam rays | 🍲 0 6 100 | 🐰 -52 30 94 | 🐻 52 30 98 | 🥕 -20 78 34 air r20 | 🥔 22 80 30 air',
    ],
  },
  /** 冰湖乐园: on the frozen lake */
  1310303: {
    cover: 'lake noon | 🐧 -30 10 96 | ⛸️ 40 12 62 | 🐼 50 44 60 far',
    cards: [
      'lake morning | 🐰 0 60 96 | 🐰 0 58 92 r180 air far',
      'lake noon | 🐷 -6 14 116 up r-58 | ⭐ 44 96 26 air | ⭐ 62 74 20 air',
      'lake noon | 🐧 -34 10 102 | 🐧 26 22 78 | 🐧 62 32 58',
      'lake snowy snow | 🐻 -34 8 122 point | 🎣 26 40 84 air | 👢 58 24 56 air r14',
      'lake noon | 🦁 0 8 136 wide | 💦 54 110 30 air | ⛸️ -62 10 34',
      'lake golden | 🥌 -34 12 74 | 🎃 36 12 80 r12 | 💥 2 58 46 air',
      'lake golden sparks | 🦊 0 10 132 wide r10 | 🌀 -58 20 44 | 💫 58 118 44 air',
      'lake snowy | 🦭 -14 10 116 | 🧣 30 40 64 air r16 | 🐇 66 44 34 far',
      'lake aurora sparks | 🐰 -34 12 112 wide r-10 | 🐻 38 10 118 wide r8 | 🎶 0 146 44 air',
    ],
  },
  /** 温泉蒸一蒸: the hot spring */
  1310304: {
    cover: 'spring snowy steam | 🐷 -36 0 118 | 🐨 38 0 116 | 🦆 2 30 34 over',
    cards: [
      'spring morning steam | 🐶 0 0 130 | 🧻 2 124 36 air | 🪣 -62 66 34 far',
      'spring noon | 🦆 -40 28 64 over | 🦆 18 24 54 over | 🦆 60 30 40 over',
      'spring snowy steam | 🧺 -4 22 104 | 🥚 -22 72 34 air | 🥚 4 78 34 air | 🥚 28 70 32 air',
      'spring golden steam | 🐷 0 -4 146 up | 💦 56 116 32 air | 🌡️ -62 60 50 air',
      'spring snowy snow | 🐒 -14 34 92 | 🍌 46 30 44 over r12 | 🐸 52 0 74',
      'spring dusk bubbles | 🐸 -38 0 118 | 🐱 40 0 118 | 🫧 0 64 60 over air',
      'cabin lamp | 🥛 -54 10 74 | 🥛 -4 10 78 | 🥛 46 10 74 | 🐄 66 84 50 far',
      'spring night snow | 🍵 0 28 92 over | ❄️ 2 120 40 air glow',
      'spring night steam rays | 🌝 0 116 64 air glow | 🐰 -54 2 98 | 🦊 0 -2 108 | 🐼 54 2 100 | 🦆 26 26 28 over',
    ],
  },
  /** 雪夜灯火: lights on a snowy night */
  1310305: {
    cover: 'snow night snow | 🎄 0 10 136 glow | 🎁 -48 8 48 | 🎁 50 8 40',
    cards: [
      'cabin lamp sparks | 🐼 -8 8 134 up | 💡 -46 96 34 air glow | 💡 40 108 34 air glow | 🪢 0 24 60 air',
      'snow dusk snow | 🌲 -16 8 138 | 👗 -16 12 74 air | 🎀 50 10 40',
      'cabin lamp | 🧦 -56 96 54 air r-6 | 🧦 0 88 58 air | 🧦 54 96 54 air r8 | 🐈 10 8 56',
      'cabin lamp | 🎁 -14 8 108 r-6 | 💤 46 104 46 air',
      'snow night snow | 🔔 -12 12 96 r12 glow | 🧭 50 10 44',
      'snow dusk snow | 🦌 -28 10 112 | 🛷 44 10 74 | 🎁 36 42 40 air | 🎁 56 64 34 air r12',
      'snow night snow | 🏠 -10 10 118 | 🍭 60 8 78 r8 | 🍬 -70 8 32',
      'cabin lamp | 🐱 -38 8 110 | 🐶 30 8 112 up | 🎶 -32 128 44 air',
      'snow night snow rays | 🏠 -58 40 62 | 🏠 58 40 62 | 🎄 0 8 142 glow | 🐰 -50 4 74 up | 🐻 52 4 76 up',
    ],
  },
  /** 等一场极光: waiting for the northern lights */
  1310306: {
    cover: 'peak aurora | ⛺ -24 10 108 | 🔥 48 8 44 glow',
    cards: [
      'cabin lamp steam | 🥟 -46 10 64 | 🥟 10 10 70 | 🥟 56 10 56 | 🧺 6 60 60 far',
      'snow night | ⛺ 0 10 150 | 🐨 -30 6 60 head | 🐶 4 4 62 head | 🐷 38 6 60 head',
      'snow night snow | 🦉 -6 22 112 | 🪵 -6 6 84 | ☕ 58 8 38',
      'lake night | 🧊 0 10 108 | ⭐ 0 34 56 air glow',
      'snow aurora | 🧭 -10 14 104 r-12 | 💤 48 108 44 air',
      'peak night | 🐺 -14 8 134 up | 🎵 46 126 36 air | 🌲 74 0 90 near',
      'snow aurora sparks | 🐼 -40 8 108 up | 🐨 40 8 106 up | 📗 0 122 44 air r12',
      'lake aurora rays sparks | 🚂 -6 14 124 | 🐰 58 12 72 up',
      'snow morning petals rays | 🌷 -58 8 66 | 🐰 -4 8 128 hug | 💌 -4 24 50 air | 🌸 56 10 52 | 🦋 50 118 40 air',
    ],
  },
};
