// Card scenes of season s0002: a night market.
import type { AlbumScenes } from '../scene';

export const nightMarket: AlbumScenes = {
  /** 小推车出发: the cart sets out */
  1310201: {
    cover: 'street lamps | 🐻 -38 8 126 point | 🛒 40 8 90 | 🏮 -66 140 40 air glow',
    cards: [
      'street golden | 🛒 -14 10 118 | 🧽 54 10 40 | 🫧 40 96 44 air',
      'street lamps | 🐰 -28 8 126 up | 💡 42 58 70 air glow',
      'stall dusk | 🐸 -34 22 122 | 🪧 38 50 92 over r6',
      'stall lamps | 🐈 -8 54 92 over | 💤 46 132 40 air',
      'stall lamps | 🐷 -28 20 132 | 🧄 44 54 52 over | 🎀 44 92 24 over air',
      'street lamps | 🔌 46 86 46 air r30 | 🐶 -12 8 128 up | 🪢 44 10 66',
      'stall lamps | 🐨 -20 20 134 wave | 🪙 40 54 38 over | 🪙 66 52 30 over',
      'table lamp | 👛 -28 24 96 | 🪙 40 22 44 | 🧷 20 16 34 | 🍬 66 24 26',
      'street lamps confetti | 🏮 -60 134 48 air glow | 🏮 60 134 48 air glow | 🐰 -38 8 114 up | 🐻 40 8 122 up',
    ],
  },
  /** 烟火小吃街: the street food */
  1310202: {
    cover: 'stall lamps steam | 🐻 -28 20 136 wave | 🍢 40 54 82 over r8 | 🥟 -58 54 36 over',
    cards: [
      'stall lamps | 🍢 -52 52 80 over r-8 | 🍡 0 52 80 over | 🍢 52 52 80 over r8',
      'table lamp steam | 🥟 -38 24 70 r-10 | 🥟 34 54 66 air r24 | 🥢 56 18 60',
      'street lamps | 🐱 -36 8 124 point | 🍜 36 8 76 | 🏮 60 130 38 air glow',
      'table lamps | 🌽 -28 24 104 r-14 | 🎹 38 20 84 | 🎶 30 120 44 air',
      'stall lamps | 🦊 -16 20 126 up | 🥞 36 96 54 air r-14 | 🍳 56 52 60 over',
      'stall lamps | 🦀 -12 52 92 over | 🍳 58 52 52 over | 💢 36 128 30 air',
      'street lamps | 🥣 -30 8 88 r-12 | 🍡 42 12 62 r74 | ⚪ 8 10 22',
      'kitchen lamp | 🐻 -24 18 138 | 🧅 42 48 64 over | 💧 14 92 20 over air',
      'street night steam | 🌝 42 100 84 air glow | 🐻 -36 8 120 up | 🍜 36 8 64',
    ],
  },
  /** 套圈有奖: ring toss */
  1310203: {
    cover: 'stall lamps | 🧸 -46 52 76 over | 🎁 44 52 66 over | 🐼 0 22 120 up',
    cards: [
      'stall lamps | 🦆 -8 52 84 over | ⭕ -4 54 66 over air | 🦆 62 52 44 over flip',
      'street lamps | 🎈 -40 66 96 air r-8 | 🎈 6 84 84 air | 🎈 46 60 92 air r10 | 🏳️ 66 8 50',
      'stall lamps | 🎯 -16 52 104 over | 💨 54 96 44 air flip',
      'river night | 🐱 -30 8 120 point | 🌕 40 10 50 glow | 🐠 70 30 26 air',
      'stall lamps | 🧸 0 50 112 over | 💝 56 54 36 over',
      'street lamps | 🐶 -34 8 126 up | 🏀 40 128 52 air | 🧺 52 8 58',
      'stall lamps confetti | 🐸 -30 22 122 up | 🧂 40 52 78 over glow',
      'table lamps | 🪆 -40 24 92 | 🪆 14 22 68 | 🪆 50 20 48 | 🥚 72 18 26',
      'street lamps | 🎁 -58 10 56 | 🧸 58 10 64 | 🐼 0 6 128 hug | 🪀 -44 70 32 air | 🧸 0 22 52 air | 🎈 60 96 66 air',
    ],
  },
  /** 巷口乐队: the street band */
  1310204: {
    cover: 'street lamps | 🦊 -40 8 118 | 🎸 -22 10 76 r-14 | 🐸 42 8 116 wave | 🎶 6 140 44 air',
    cards: [
      'street dusk | 🪣 -36 10 74 | 🥁 34 10 84 | 🎵 -30 104 30 air',
      'street lamps | 🐷 -24 8 130 hug | 🪗 -22 24 70 air | 💨 56 50 40 air',
      'street lamps | 🎺 -30 70 96 air r-8 | 🐈 42 8 66 flip | 💨 74 20 28',
      'street lamps | 🐕 -24 8 96 | 🪑 46 8 76 | 🪑 74 26 50 far',
      'roof dusk leaves | 🎼 -20 72 96 air r-14 | 📄 46 110 44 air r24 | 🎵 52 62 30 air',
      'stage lamps | 🐸 -6 10 136 | 🎤 44 12 56 r14 | ❓ 46 124 38 air',
      'street lamps | 💡 0 82 84 air glow | 🎵 -50 74 36 air | 🎶 52 66 40 air | 🐈 -10 8 50',
      'street lamps sparks | 🐶 -56 14 94 up | 🐨 56 14 94 up | 🦊 0 6 124 up | 🎶 -40 144 36 air',
      'stage golden rays confetti | 🐸 0 8 128 up | 🐷 -48 10 100 wave | 🎸 50 12 86 r12 | 🎤 24 16 38',
    ],
  },
  /** 屋顶看星星: watching the stars from the roof */
  1310205: {
    cover: 'roof night | 🐱 -34 36 116 sits | 🐶 34 36 112 sits | ⭐ 0 156 34 air glow',
    cards: [
      'roof dusk | 🪜 -38 20 150 r8 | 🐸 28 38 108 up',
      'roof night | 🐑 -42 44 66 | 🐑 14 58 54 flip | 🐑 58 44 48 | 💤 -60 130 30 air',
      'roof night | 🦊 -34 34 116 | 🔭 36 34 88 flip',
      'roof night | ☄️ 24 112 84 air | 🐰 -34 36 110 up',
      'roof night | 🥮 26 112 62 air glow | 🐷 -30 34 116 point',
      'roof dusk steam | 🍵 -46 42 56 | 🍵 4 40 60 | 🍵 54 42 56 | 🐈 20 84 40 far',
      'roof night | 🐨 -8 34 126 sits up | ❗ 50 126 40 air',
      'roof night sparks | 🥣 -8 36 100 | ⭐ -6 82 56 air r12 glow | 🥄 58 40 44',
      'roof night rays | 🐰 -52 34 100 sits | 🐻 52 34 104 sits | 🐱 0 30 112 sits up | ⭐ -48 150 26 air | ⭐ 48 158 32 air',
    ],
  },
  /** 最后一盏灯: the last lamp */
  1310206: {
    cover: 'river night fireflies | 🏮 0 20 110 glow | 🏮 -62 60 34 air glow | 🏮 64 64 30 air glow',
    cards: [
      'street night sparks | 🐷 -20 8 130 | 🧹 34 8 112 r14',
      'stall lamps steam | 🍜 -4 50 108 over | 🥢 60 52 52 over',
      'street night | 🐈 -24 10 92 | 🥣 46 10 54 | 🐟 46 46 36 air',
      'street rain rain | 🐰 8 8 120 | ☂️ 8 84 110 air | 🐸 -60 10 70',
      'river night | 🏮 -44 16 62 glow | 🏮 8 44 46 glow | 🏮 50 70 34 glow | 🦆 58 14 40',
      'table lamp | 💌 -16 28 90 r-8 | 🖋️ 44 24 60 | 🕯️ 66 40 50 glow',
      'stall morning steam | 🐶 -24 20 132 wave | 🥐 40 54 50 over | 🥛 68 54 42 over',
      'street lamps rays sparks | 🏮 -58 92 64 air glow | 🏮 0 118 72 air glow | 🏮 58 92 64 air glow | 🐼 -26 8 84 up | 🐨 28 8 82 up',
      'stall golden rays | 🐻 -40 24 124 wave | 🐰 40 26 122 wave | 🍢 0 52 44 over | 🥟 -70 52 30 over | 🍜 72 52 34 over',
    ],
  },
};
