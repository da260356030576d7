import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { isUnsafeKey, parseRemoteJson } from '../tools/remoteJson.ts';
import { AppConfig } from './AppConfig.ts';
import { D, type RowOf, type Table } from './D.ts';
import { ALL_TABLES_ADDRESS, TABLE_FILES } from './tableFiles.ts';
import type { TableName } from './tableNames.ts';

/** Loads the configuration tables into `D`. */
export class ConfigHelper {
  readonly needInitLoadConfigArr = TABLE_FILES;

  /** Loads all tables in parallel. `done` receives the number of tables whose file couldn't be loaded. */
  async load_bundle_config(
    apkId: number,
    progress: (finishedCount: number, total: number) => void,
    done: (failedCount: number) => void,
  ): Promise<true> {
    const total = this.needInitLoadConfigArr.length;
    let finishedCount = 0;
    let failedCount = 0;
    const bundledTables = await this.loadBundledTables(apkId);
    const load = async ([name, file]: readonly [TableName, string]) => {
      const url = file.endsWith('_') ? file + apkId : file;
      const bundledTable = bundledTables[url.slice(url.indexOf('://') + 3)];
      const text = bundledTable ? '' : await hub.remoteAssetsHelper.load_res(url, '.txt');
      if (bundledTable) {
        D[name] = readTable(() => bundledTable, url);
      } else if (text) {
        D[name] = this.parse_json(text);
      } else {
        failedCount++;
        log.debug('load config err,url:', url);
      }

      progress(++finishedCount, total);
    };

    await Promise.all(this.needInitLoadConfigArr.map(load));
    done(failedCount);

    return true;
  }

  private async loadBundledTables(apkId: number): Promise<Record<string, unknown>> {
    const text = await hub.remoteAssetsHelper.load_res(`${ALL_TABLES_ADDRESS}${apkId}`, '.txt');
    try {
      return (text && parseRemoteJson(text)) || {};
    } catch (error) {
      log.error('parse config error! :', error, ALL_TABLES_ADDRESS);
      return {};
    }
  }

  /** Parses the text of a table file into rows by id; other JSON is returned unchanged. */
  parse_json(text: string): Table<any> {
    return readTable(() => parseRemoteJson(text), text);
  }

  getAdConfig(sceneId: number): RowOf<'adConfig'> | null {
    const id = 1000 * AppConfig.ApkID + sceneId;
    return D.adConfig?.[id] ?? warnMissing('ad config is null, id:', id);
  }

  /** Returns one of the scene's pictures for sharing, at random. */
  getWxImgConfig(sceneId: number): RowOf<'wxImg'> | null {
    const sceneKey = 1000 * AppConfig.ApkID + sceneId;
    const row = D.wxImgScene?.[sceneKey];
    if (!row) return warnMissing('img scene config is null, id:', sceneKey);
    // Only the first ten pictures are used.
    const id = row.ids[Math.floor(Math.random() * 10) % row.ids.length] ?? 0;
    return D.wxImg?.[id] ?? warnMissing('img config is null, id:', id);
  }
}

function warnMissing(text: string, id: number): null {
  log.warn(text, id);
  return null;
}

/** Returns an empty table if the file can't be read, and logs the error with the file's text or name. */
function readTable(read: () => unknown, file: string): Table<any> {
  try {
    return tableOf(read());
  } catch (error) {
    log.error('parse config error! :', error, file);
    return createRecord([]);
  }
}

/** A table file: the names of its columns, the cells of each row, and the column with the rows' ids. */
interface TableFile {
  key: string[];
  value: unknown[][];
  id?: string;
}

const isTableFile = (file: any): file is TableFile => Array.isArray(file?.key) && Array.isArray(file.value);

/** Returns the rows by id. A table without a column of ids has only one row, which is returned itself. */
function tableOf(file: unknown): any {
  if (!isTableFile(file)) return Array.isArray(file) ? file : createRecord(Object.entries(file ?? {}));

  const { key: columns, value: rows, id: idColumn } = file;
  const records = rows.map((cells) => {
    const namedCells = columns.map((name, index): [string, unknown] => [name, cells[index]]);
    // Empty cells are left out, so that code reading them can have defaults.
    return createRecord(namedCells.filter(([, cell]) => cell !== null));
  });
  if (idColumn === undefined || !columns.includes(idColumn)) return records[0] ?? createRecord([]);

  return createRecord(records.map((record) => [record[idColumn], record]));
}

/** Creates an object without a prototype, so that looking up an id from outside never finds an inherited property. */
function createRecord(entries: [string, unknown][]): Record<string, any> {
  const result = Object.create(null);
  for (const [key, value] of entries) if (!isUnsafeKey(String(key))) result[key] = value;
  return result;
}

export const configHelper = new ConfigHelper();
