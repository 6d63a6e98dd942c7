import { downloadPart } from '#framework/downloadPart';
import { i18nManager, Language, type TableLoader } from '#framework/i18nManager';

/** The text manager goes on without a table that does not come; but nobody can play by the keys of texts. */
export async function loadTexts(load: TableLoader): Promise<void> {
  let table: ReturnType<TableLoader> | undefined;
  await i18nManager.setupLanguage(Language.zh, (path) => {
    table = downloadPart(() => load(path));
    return table;
  });
  await table;
}
