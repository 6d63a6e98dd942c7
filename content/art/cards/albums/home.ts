// Card scenes of chapter 1.
import type { AlbumScenes } from '../scene';

export const home: AlbumScenes = {
  /** 搬家第一天: moving day */
  1310001: {
    cover: 'room morning | 📦 -34 8 92 | 🐰 38 8 126 wave | 🪴 -34 76 50 air',
    cards: [
      'room morning | 🐶 -4 8 110 | 📦 -4 30 118 air | ❓ 60 130 34 air',
      'room noon | 🦊 -20 8 132 up | 🎩 -20 126 50 air | 🔑 46 104 44 air r20 glow',
      'room golden | 🛋️ 0 8 164 | 🐱 -4 38 104 sits',
      'study lamp | 🪑 -32 10 96 r-8 | 🔩 42 10 48 | 🪛 62 52 48 air r20',
      'room noon | 🖼️ -34 92 88 air r-12 | 🐻 34 8 126 point flip',
      'room lamp | 💡 0 128 52 air glow | 🐰 -52 8 104 sits | 🐻 52 8 110 sits | 🧸 0 8 52',
    ],
  },
  /** 厨房交响曲: a concert in the kitchen */
  1310002: {
    cover: 'kitchen morning steam | 🐷 -22 18 136 up | 🍳 44 48 66 over',
    cards: [
      'kitchen morning | 🐱 -30 18 130 | 🍳 42 48 84 over r-14',
      'kitchen snowy snow | 🐷 -16 18 134 up | 🥣 48 48 56 over',
      'kitchen noon | 🐣 -18 48 78 over | 🥚 38 48 44 over | 🧈 66 48 38 over',
      'kitchen lamp | 🐸 -32 18 124 | 🫙 30 48 64 over | 🍯 66 48 48 over | ❓ 30 132 32 air',
      'kitchen golden | 🎂 -10 46 112 over | 🎶 54 124 44 air | 🎵 -64 128 30 air',
      'table golden steam | 🍲 0 44 76 | 🥖 -54 26 62 r-20 | 🥗 52 28 54 | 🍰 -6 10 52 | 🍇 64 64 30',
    ],
  },
  /** 枕头大会: the pillow party */
  1310003: {
    cover: 'lilac night | 🐨 -36 8 118 up | 🐼 38 8 118 up | 🪶 0 138 34 air r30',
    cards: [
      'lilac dusk | 🐼 -14 8 134 wide | 👕 50 12 62 r10',
      'lilac night | 🐶 -42 8 112 up | 🐱 42 8 112 up | 💥 0 108 46 air | 🪶 -10 150 26 air r40 | 🪶 26 156 24 air r-20',
      'lilac morning | ⏰ -10 10 108 r8 | 🏳️ 54 10 72',
      'lilac night | 🐑 -54 10 62 | 🐑 -8 12 58 | 🐺 42 8 112',
      'lilac lamp | 🏰 4 10 128 | 🐨 -48 6 76 | 🧸 54 8 50 | 🕯️ 30 10 34 glow',
      'sky night sparks | 🐋 0 60 142 air r-8 | 🐨 -6 132 66 air sits | ☁️ -56 24 74 air | ☁️ 52 16 84 air',
    ],
  },
  /** 大厨的秘方: the chef's secret recipe */
  1310004: {
    cover: 'kitchen golden rays | 🐻 -16 18 138 | 🥘 44 46 72 over',
    cards: [
      'kitchen morning | 🥕 -56 48 66 over r-10 | 🥕 -18 48 70 over | 🥕 20 48 66 over r8 | 🥬 58 48 60 over',
      'kitchen lamp steam | 🐱 -30 18 130 | 🥘 42 46 78 over | 🔥 -66 48 30 over glow',
      'kitchen night sparks | 🧂 -16 54 92 over r-24 | ⭐ 42 76 28 over air | ⭐ 62 104 22 over air | ⭐ 28 112 20 over air',
      'kitchen noon | 🐻 -18 18 138 wave | 🥄 44 92 60 over air r20 | 🍲 50 46 52 over',
      'study lamp | 🎩 -20 10 104 | 📜 36 66 72 air r16 glow',
      'kitchen golden rays | 🐻 -30 18 128 up | 🥄 36 60 104 over air r-10 glow | 🏅 66 48 40 over',
    ],
  },
  /** 小枫的委托: the commissions of Xiao Feng, the fox */
  1310005: {
    cover: 'study lamp | 🦊 -24 8 130 | 🔍 42 18 80 r-12',
    cards: [
      'study noon | 📌 -58 136 30 air | 📝 -40 80 58 air r-8 | 📋 8 84 62 air r6 | 🦊 48 8 112 point flip',
      'street noon | 🧦 -16 10 96 r-12 | 🔍 42 30 78 air',
      'table lamp | 🍪 -38 28 74 | 🔍 30 26 90 r-8 | 🍪 -60 16 26',
      'street rain rain | 🦆 42 12 60 | 🦊 -38 8 122 | 🍃 -88 -34 90 near',
      'street dusk | 🎩 -6 68 74 air | 🐈 -6 8 80 | ❗ 54 112 44 air',
      'meadow golden petals | 🦊 -28 8 124 hug | 🐻 32 8 130 hug | 💗 0 140 38 air',
    ],
  },
};
