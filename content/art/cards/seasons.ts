// For each card season: a scene, the colour of its vinyl record, and the title that is shown when the season ends.
// The text "season_name_<id>" has the name of the season.

export const seasons = {
  s0001: {
    scene:
      'sea golden | ⛵ -52 52 40 far | 🐳 26 18 96 | 🐰 16 84 44 up air | 🐸 -50 18 60 up | 🛟 -50 6 46 air | 🐻 62 12 62 up | 🛟 62 0 46 air',
    colour: '#FFB45E',
    end: '夏天再见啦',
  },
  s0002: {
    scene:
      'street lamps | 🏮 -66 128 38 air glow | 🏮 66 128 38 air glow | 🐻 -62 30 62 | 🐱 -24 22 64 wave | 🐼 16 22 64 up | 🦊 58 30 62 | 🐰 -4 4 66 up | 🍢 38 6 30',
    colour: '#B65A9A',
    end: '夜市收摊啦',
  },
  s0003: {
    scene:
      'snow night snow | 🏠 -56 52 58 | 🎄 34 36 92 glow | 🐻 -64 12 62 up | ⛄ 72 14 58 | 🐰 -18 8 62 up | 🐼 28 4 62 wave',
    colour: '#6FA3DE',
    end: '冬天睡着啦',
  },
} satisfies { readonly [season: string]: { readonly scene: string; readonly colour: string; readonly end: string } };
