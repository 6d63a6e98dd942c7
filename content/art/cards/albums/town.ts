// Card scenes of chapter 2.
import type { AlbumScenes } from '../scene';

export const town: AlbumScenes = {
  /** 街角花店: the flower shop */
  1310006: {
    cover: 'garden morning petals | 🐸 -38 8 118 hug | 💐 36 8 88',
    cards: [
      'garden morning petals | 🌹 -14 8 122 r-12 | 💨 46 92 50 air | 🐝 60 40 32 air',
      'garden noon | 🌵 -30 8 108 | 🐻 40 8 122 wide',
      'garden noon | 🐝 -20 72 78 air | 🪙 42 62 40 air glow | 🌼 42 8 54',
      'garden golden | 🌻 -8 6 134 r8 | ⏰ 56 8 44',
      'street morning petals | 🐶 -26 8 128 hug | 💐 -24 28 64 air | 🚪 54 8 100',
      'street morning petals rays | 🌷 -66 8 70 | 🌻 66 8 84 | 🐸 0 8 124 up | 🌹 -38 4 58 | 🌼 36 4 50',
    ],
  },
  /** 雨天书店: the bookshop on a rainy day */
  1310007: {
    cover: 'study rain | 📚 -28 10 92 | ☂️ 44 8 84',
    cards: [
      'street rain rain | ☂️ -54 10 70 | 🌂 -4 10 78 | ☂️ 46 10 74',
      'study lamp | 📖 -6 8 124 | 🐈 -6 40 76',
      'study golden leaves | 📕 -20 10 96 r-8 | 🍁 32 72 56 air r16',
      'study lamp | 🐨 -20 8 124 sits nod12 | 📖 44 8 54 | 💤 36 112 42 air',
      'table lamp steam | 📖 -26 22 98 | ☕ 48 26 58',
      'study night snow rays | 📖 0 10 138 glow | ⛄ -24 54 58 air | 🌲 24 54 72 air | 🏠 54 52 40 air',
    ],
  },
  /** 小镇邮局: the post office */
  1310008: {
    cover: 'street noon | 📮 -36 8 106 | 🐶 38 8 122 wave | ✉️ -8 126 40 air r12',
    cards: [
      'room noon | 🐷 -10 8 138 | 💌 -9 104 30 air r6',
      'sky noon | 🕊️ -40 110 66 air | 🕊️ 30 86 62 air | 🕊️ -28 40 58 air | ✉️ 42 30 40 air r10',
      'room golden | 📦 -10 8 116 r-5 | 💤 48 108 36 air | 🐾 56 10 26',
      'meadow noon | 🐰 -34 8 120 up | ☁️ 26 104 92 air | 🏷️ 60 84 34 air',
      'garden rain rain | 📬 -32 8 110 | 🐸 40 8 112',
      'garden golden petals rays | 📬 0 8 128 | 🌷 -48 6 66 | 🌻 52 6 82 | 🦋 -44 124 40 air',
    ],
  },
  /** 周末小火车: a train ride at the weekend */
  1310009: {
    cover: 'meadow morning | 🚂 -4 14 142 | ☁️ -56 112 56 air',
    cards: [
      'table morning | 🎫 -14 26 104 r-12 | 🐹 50 24 76 head',
      'table noon | 🍱 -14 22 118 | 🥢 58 24 62 | 🍙 64 80 34',
      'meadow noon | 🐮 -28 8 126 wave | 🐄 48 40 58 far | 🌼 66 6 34',
      'peak dusk | 🚂 -10 14 118 | 🔟 54 96 44 air | 🌲 78 -8 100 near',
      'beach golden | 🧳 -48 8 60 | 🐨 14 8 124 wave | 🚃 58 44 62 far',
      'sky golden rays | ☁️ -48 18 110 air | ☁️ 50 12 116 air | 🚂 0 48 124 air | 🐰 -6 118 58 up air',
    ],
  },
};
