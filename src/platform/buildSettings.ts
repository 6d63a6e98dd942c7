/** Settings of the publisher. Must not contain keys of services, because some are secret. */
export const buildSettings = {
  company: '野餐小铺工作室',
  privacyPolicyUrl: 'https://picnic-kiosk.example/privacy',
  contactEmail: 'hello@picnic-kiosk.example',
  sharePicture: 'https://picnic-kiosk.example/share.png',
  /** Address of the server with the pictures of shared links and the videos of the short drama. */
  shareHost: 'https://picnic-kiosk.example',
  /**
   * Address of the server with the four films of the settings window, such as "https://videos.studio.cn". The films are
   * ormelMerge/videos/1.mp4 to 4.mp4. With "", the game plays its own films.
   */
  videoHost: '' as string,
  /**
   * Key that scrambles the config tables. The content build and the game must use the same one. Only one letter,
   * because a longer key would make the file hard to compress.
   */
  configKey: 'c',
} as const;

/** Returns the text that asks the player to accept the privacy policy. */
export const consentText = (): string =>
  `<color=#707070>感谢您选择${buildSettings.company}的游戏！我们非常重视您的个人信息和隐私保护。在您使用我们的服务之前，请务必完整阅读《用户协议》和《隐私政策》的全部内容，特别是免除或者限制我们责任的条款。您同意并接受全部条款后，方可开始使用我们的服务。</color>`;
