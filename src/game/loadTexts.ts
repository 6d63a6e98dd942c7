import { downloadPart } from '#framework/assets/downloadPart';
import { i18nManager, Language, type TableLoader } from '#framework/texts/i18nManager';

/** Loads the texts of the game. Rejects if that fails, because labels would show the keys of the texts. */
export async function loadTexts(load: TableLoader): Promise<void> {
  let table: ReturnType<TableLoader> | undefined;
  await i18nManager.setupLanguage(Language.zh, (path) => {
    table = downloadPart(() => load(path));
    return table;
  });
  await table;
}
