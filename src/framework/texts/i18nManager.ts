import type { SpriteFrame } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { Logger } from '../host/Logger';

export const Language = { zh: 'zh', en: 'en' } as const;
export const I18N_LABEL_URL = 'i18n/';
export const I18N_SPRITE_URL = 'i18n/sprite/';

/** Loads a table of texts by its asset path. */
export type TableLoader = (path: string) => Promise<{ readonly json: unknown }>;

/** A component that shows a text or a picture in the player's language. */
export interface Translated {
  resetValue(): void;
}

type Table = Readonly<Record<string, string>>;

/** Finds texts and pictures in the player's language. */
export class i18nManager {
  private static current = '';
  /** Texts by key. They stay in the previous language while the new table is being loaded. */
  private static table: Table = {};
  private static readonly tables = new Map<string, Table>();
  private static readonly labels: Translated[] = [];
  private static readonly richTexts: Translated[] = [];
  private static readonly sprites: Translated[] = [];

  static get language(): string {
    return i18nManager.current;
  }

  /**
   * Changes the language. Loads its table with `loader`, unless it is loaded already. If this fails, keys are shown
   * instead of texts.
   */
  static async setupLanguage(lang: string = Language.zh, loader?: TableLoader): Promise<void> {
    const missing = loader !== undefined && !i18nManager.tables.has(lang);
    if (lang === i18nManager.current && !missing) return;
    Logger.info(`i18n 插件初始化: ${lang}`);
    const lastLanguage = i18nManager.current;
    i18nManager.current = lang;
    if (missing) await i18nManager.loadLanguageJson(loader, lang);
    const isOutdated = lang !== i18nManager.current;
    if (isOutdated || (lang === lastLanguage && !i18nManager.tables.has(lang))) return;
    i18nManager.table = i18nManager.tables.get(lang) ?? {};
    i18nManager.reloadLabel();
    i18nManager.reloadRichText();
    i18nManager.reloadSprite();
  }

  static initEnvironment(): void {
    if (!i18nManager.current) void i18nManager.setupLanguage(Language.zh);
  }

  static async loadLanguageJson(loader: TableLoader, lang = i18nManager.current): Promise<void> {
    const path = `${I18N_LABEL_URL}${lang}/label/i18n_${lang}`;
    try {
      const { json } = await loader(path);
      if (typeof json !== 'object' || json === null)
        throw new Error(`"${path}" should contain a table, but contains ${typeof json}.`);
      i18nManager.tables.set(lang, json as Table);
    } catch (error) {
      Logger.error(`The texts of "${lang}" could not be loaded.`, error);
    }
  }

  /** Returns a text by its key. Replaces "&0", "&1" and so on by `params`. Returns the key if there is no text. */
  static getLabel(key: string, params: readonly (string | number)[] = []): string {
    i18nManager.initEnvironment();
    const text = i18nManager.getStringForKey(key) || key;
    return params.reduce<string>((result, param, index) => result.replaceAll(`&${index}`, () => String(param)), text);
  }

  static getStringForKey(key: string): string | undefined {
    return Object.hasOwn(i18nManager.table, key) ? i18nManager.table[key] : undefined;
  }

  /** Loads a picture in the player's language. Calls `callback` without a picture if there is none. */
  static getSprite(name: string, callback: (frame?: SpriteFrame) => void): void {
    i18nManager.initEnvironment();
    const path = `${I18N_SPRITE_URL}${i18nManager.current}/${name}/spriteFrame`;
    const loaded = engine.assets.bundle('resources')?.load(path, 'spriteFrame');
    if (!loaded) {
      callback();
      return;
    }
    loaded
      .catch((error: unknown) => {
        Logger.warn(`There is no picture "${name}" for "${i18nManager.current}".`, error);
        return undefined;
      })
      // The picture is never released.
      .then((frame) => callback(frame?.addRef()));
  }

  static addOrDelLabel(component: Translated, add: boolean): void {
    addOrDelete(i18nManager.labels, component, add);
  }

  static addOrDelRichText(component: Translated, add: boolean): void {
    addOrDelete(i18nManager.richTexts, component, add);
  }

  static addOrDelSprite(component: Translated, add: boolean): void {
    addOrDelete(i18nManager.sprites, component, add);
  }

  static reloadLabel(): void {
    for (const label of [...i18nManager.labels]) label.resetValue();
  }

  static reloadRichText(): void {
    for (const text of [...i18nManager.richTexts]) text.resetValue();
  }

  static reloadSprite(): void {
    for (const sprite of [...i18nManager.sprites]) sprite.resetValue();
  }
}

function addOrDelete(list: Translated[], component: Translated, add: boolean): void {
  if (add) {
    list.push(component);
    return;
  }
  const index = list.indexOf(component);
  if (index >= 0) list.splice(index, 1);
}
