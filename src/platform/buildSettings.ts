/** What differs from publisher to publisher. Keys of services never stand here: a build brings them, or goes without. */
export const buildSettings = {
  company: '野餐小铺工作室',
  privacyPolicyUrl: 'https://picnic-kiosk.example/privacy',
  contactEmail: 'hello@picnic-kiosk.example',
  sharePicture: 'https://picnic-kiosk.example/share.png',
  /** Pictures of rooms that players share lie here. */
  shareHost: 'https://picnic-kiosk.example',
  /** Scrambles the config tables: the content build and the game must know the same one. One letter, for with more the file could not be compressed. */
  configKey: 'c',
} as const;

/** Asks for consent before play. Company by company the wording is the same. */
export const consentText = (): string =>
  `<color=#707070>感谢您选择${buildSettings.company}的游戏！我们非常重视您的个人信息和隐私保护。在您使用我们的服务之前，请务必完整阅读《用户协议》和《隐私政策》的全部内容，特别是免除或者限制我们责任的条款。您同意并接受全部条款后，方可开始使用我们的服务。</color>`;
