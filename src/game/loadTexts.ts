import { downloadPart } from '#framework/downloadPart';
import { i18nManager, Language, type TableLoader } from '#framework/i18nManager';

/**
 * Rejects if the texts cannot be loaded. The text manager alone would go on, and labels would show the keys of texts.
 */
export async function loadTexts(load: TableLoader): Promise<void> {
  let table: ReturnType<TableLoader> | undefined;
  await i18nManager.setupLanguage(Language.zh, (path) => {
    table = downloadPart(() => load(path));
    return table;
  });
  await table;
}
