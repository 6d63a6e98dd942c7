// Card scenes of season s0001: a summer by the sea.
import type { AlbumScenes } from '../scene';

export const seaside: AlbumScenes = {
  /** 漂流瓶的信: a message in a bottle */
  1310101: {
    cover: 'beach morning | 🌴 -84 -20 120 near | 🫙 2 14 104 | 📜 2 32 56 air r-8 | 🦀 56 10 40',
    cards: [
      'beach morning | 🐚 -58 34 20 far | 🫙 6 12 112 r10 | 📜 8 32 58 air r4 | 🐚 -50 10 26',
      'beach noon | 🦀 -6 12 96 | ✉️ 34 74 60 air r14 | 🐚 66 8 22',
      'beach noon | 🐰 -22 6 134 hug | 🗺️ -20 22 62 air r-6 | 🫙 64 8 50',
      'sea noon | 🐻 0 46 112 point | 🛶 0 16 150 air | 🦆 -70 34 28',
      'sea golden | 🧭 0 74 46 air r8 | 🦆 0 24 92 | 🦆 -64 30 30 | 🦆 66 30 26 flip',
      'beach golden | 🐈 -60 40 36 far | 🐱 -34 8 112 | 🐱 40 6 122 wave | 🐈 4 6 40',
      'beach dusk | 🐸 -44 8 118 up | 🧰 34 8 76 | 🍭 18 58 46 air r-18 | 🍬 48 62 36 air r20 | 🍭 62 48 36 air r34',
      'beach night | 🐰 -36 8 122 | 💌 34 20 56 r-8 glow | 🐚 70 8 24',
      'sea golden rays | 🫙 10 22 104 r8 glow | 💌 10 44 52 air r-2 | 🐬 -56 40 66 air r-16 | 🐚 66 36 18',
    ],
  },
  /** 咪咪的冰摊: the cat's ice stall */
  1310102: {
    cover: 'stall noon | 🐱 -26 22 138 up | 🍧 42 54 74 over | 🍦 -64 54 44 over',
    cards: [
      'pier noon | 🐻 -34 6 124 point | 🧊 42 8 72',
      'stall morning | 🐱 -14 20 138 wave | 🍨 46 54 58 over',
      'stall noon | 🐱 -44 22 116 | 🍉 28 52 96 over r-8',
      'beach noon | 🐷 -54 16 92 | 🐶 -8 10 104 | 🐸 44 6 116',
      'table noon | 🍦 -24 26 112 r-12 | 💦 34 30 50 | ☀️ 52 120 54 air',
      'stall noon | 🎐 -50 104 66 air | 🐰 0 22 126 up | 🍧 56 54 46 over',
      'beach golden | 🦁 -18 6 140 wave | 🍨 50 8 52 | 🌶️ 56 52 40 air r24',
      'stall dusk | 🐱 0 22 134 up | 🥄 -52 54 40 over r60 | 🍨 54 54 30 over',
      'stall night | 🐱 -20 20 140 | 🍧 40 54 76 over glow | ⭐ -66 96 24 air',
    ],
  },
  /** 海底邻居: neighbours under the sea */
  1310103: {
    cover: 'under noon | 🐙 4 22 112 | 🐠 -58 120 42 air | 🐢 56 122 50 air r-10 flip',
    cards: [
      'under noon | 🐢 4 50 122 air r-8 | 🐠 -58 136 30 air',
      'under noon bubbles | 🐙 0 22 120 | ☕ -62 92 30 air r-10 | 🥐 62 96 34 air | 📖 -58 36 34 air r12',
      'under noon | 🐠 -4 72 90 air | 🧭 54 18 40 | 🪸 -58 6 66',
      'under noon | 🐡 0 46 120 air | 🐡 -62 136 32 air | 🐡 66 134 24 air',
      'under noon | 🪸 -8 4 120 | 🐟 50 120 40 air flip | 🎀 2 100 34 air r8',
      'under noon | 🦐 -26 26 92 r-10 | 🎻 40 18 74 r14 | 🎵 8 138 30 air | 🎶 60 130 34 air',
      'under dusk | 🦑 -24 28 108 r12 | 📔 46 8 64 r-8 | ✏️ 30 70 40 air',
      'under noon bubbles | 🦈 0 52 140 air r-6 | 🐠 -40 32 30 air | 🐠 14 26 26 air | 🐠 56 34 28 air flip',
      'under golden bubbles | 🐋 0 48 146 air r-10 | 🐟 -66 140 26 air r-40 | 🐠 64 150 28 air r30',
    ],
  },
  /** 沙滩运动会: games on the beach */
  1310104: {
    cover: 'beach noon confetti | 🐶 -36 8 120 up | 🏐 40 96 60 air | 🏆 44 8 64',
    cards: [
      'beach noon | 🏰 -8 14 112 r9 | 🪣 58 8 42 | 🐚 -68 8 24',
      'beach noon | 🍉 -26 10 80 r-8 | 🏐 36 62 58 air | 💥 8 66 44 air',
      'beach noon | 🦀 -30 12 78 | 🦀 40 30 46 | 🏁 68 30 60',
      'beach golden | 🐷 -46 8 112 point r-10 | 🐻 46 8 116 r10 | 🪢 0 40 44 air',
      'sea noon | 🐸 -40 18 112 up | 🛟 -40 -20 80 air | 🐼 42 14 108 up | 🛟 42 -24 80 air',
      'beach golden | 🐶 -20 26 118 up r-8 | 🥏 44 132 54 air r-18',
      'beach noon | ⛱️ 34 14 150 | 🐨 -20 6 108 sits nod14 | 💤 30 104 38 air',
      'beach dusk confetti | 🏆 -8 10 116 | 🥤 54 8 62 | 🫧 -6 126 40 air',
      'beach golden rays confetti | 🦊 -54 10 104 up | 🐻 54 10 108 up | 🐰 0 6 126 up | 🥇 0 26 34 air',
    ],
  },
  /** 海上看烟花: fireworks over the sea */
  1310105: {
    cover: 'sea night fireworks | ⛵ 0 22 120 | 🐰 -30 20 60 air',
    cards: [
      'pier dusk | ⛵ 40 62 76 far | 🦊 -26 6 130 point',
      'sea lamps | 🌝 0 6 104 glow | 🐟 -62 44 30 air r-30 | 🐟 64 40 26 air flip',
      'beach night fireflies | 🐻 -38 8 122 point | 🔥 42 8 62 glow | 🐟 42 62 56 air r-10',
      'beach dusk | 🦊 -16 6 132 wave | 🎸 24 8 92 r-18 | 🎵 62 118 30 air',
      'beach night fireflies | 🐼 -36 8 114 wide r-8 | 🐨 40 8 110 wide r8',
      'beach night | 🐚 26 8 84 glow | 🐷 -40 8 112 nod12',
      'sea night fireworks | 🐰 -34 18 106 up | 🐱 36 14 104 up | 🛟 -34 -20 80 air | 🛟 36 -24 80 air',
      'pier night fireworks | 🐸 0 6 130 up | ⏰ 56 8 46 | 3️⃣ -58 12 36',
      'sea night fireworks sparks | 🐳 0 18 134 | 🐰 -34 100 62 up air | 🦊 2 96 58 up air',
    ],
  },
  /** 夏天的尾巴: the end of summer */
  1310106: {
    cover: 'beach golden | 🧳 -30 8 92 | 🐚 30 8 44 | 🌻 58 8 76',
    cards: [
      'beach noon | ⛱️ -44 20 130 | 🐼 16 6 132 | 🧴 66 8 44',
      'room golden | 👟 -30 10 70 | 🐚 44 10 40 | 🦀 10 8 34',
      'room morning | 🧳 -6 8 116 r-6 | 🐚 44 96 34 air r14 | 🌴 -46 90 60 air r-24 | 🦀 62 8 36',
      'room noon | 🐷 -22 8 130 wave | 🐚 36 92 48 air r-20 | ☎️ 58 8 50',
      'table noon | 🍦 -20 26 104 r80 | 💦 48 20 40 | ☀️ 58 130 46 air',
      'table morning | 📮 -34 28 100 | 💌 34 26 64 r10 | 🐚 64 20 24',
      'sea golden | 🐋 10 14 140 | 🦆 -66 34 28 | 💧 -40 130 26 air',
      'table golden rays | 🫙 0 24 128 glow | ☀️ 0 52 54 air | 🐚 -12 34 22 air | 🌴 18 38 40 air',
      'beach golden rays petals | 🐰 -54 10 106 wave | 🦊 54 10 106 wave | 🐻 0 4 112 up | 🐚 -30 4 18',
    ],
  },
};
