import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { isUnsafeKey, parseRemoteJson } from '../tools/remoteJson.ts';
import { AppConfig } from './AppConfig.ts';
import { D, type RowOf, type Table } from './D.ts';
import { ALL_TABLES_ADDRESS, TABLE_FILES } from './tableFiles.ts';
import { OPTIONAL_TABLES, type TableName } from './tableNames.ts';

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

    const loadAndCount = async ([name, address]: readonly [TableName, string]) => {
      // Addresses that end in "_" belong to tables of which each package has its own version.
      const url = address.endsWith('_') ? address + apkId : address;
      const isLoaded = await this.loadTable(name, url, bundledTables);

      if (!isLoaded) failedCount++;
      finishedCount++;
      progress(finishedCount, total);
    };

    await Promise.all(this.needInitLoadConfigArr.map(loadAndCount));
    done(failedCount);

    return true;
  }

  /**
   * Stores a table in `D`. It is only loaded from its own file if `bundledTables` doesn't contain it. Returns false if
   * this file can't be loaded, unless the server may leave it out.
   */
  private async loadTable(name: TableName, url: string, bundledTables: Record<string, unknown>): Promise<boolean> {
    const fileName = url.slice(url.indexOf('://') + 3);
    const bundledTable = bundledTables[fileName];
    if (bundledTable) {
      D[name] = readTable(() => bundledTable, url);
      return true;
    }

    const text = await hub.remoteAssetsHelper.load_res(url, '.txt');
    if (text) {
      D[name] = this.parse_json(text);
      return true;
    }

    // A file without an address isn't on the server. Otherwise, only the download has failed.
    const isLeftOut = OPTIONAL_TABLES.includes(name) && !(await hub.remoteAssetsHelper.load_url(url));
    if (isLeftOut) return true;

    log.warn('load config err,url:', url);
    return false;
  }

  /** Loads the file that contains all tables, by the names of their separate files. Returns `{}` if that fails. */
  private async loadBundledTables(apkId: number): Promise<Record<string, unknown>> {
    const text = await hub.remoteAssetsHelper.load_res(`${ALL_TABLES_ADDRESS}${apkId}`, '.txt');
    try {
      const tables = text ? parseRemoteJson(text) : null;
      return tables || {};
    } catch (error) {
      log.error('parse config error! :', error, ALL_TABLES_ADDRESS);
      return {};
    }
  }

  /** Parses the text of a table file into rows by id; other JSON is returned unchanged. */
  parse_json(text: string): Table<any> {
    return readTable(() => parseRemoteJson(text), text);
  }

  /** Returns the settings for advertisements that are shown in this scene. */
  getAdConfig(sceneId: number): RowOf<'adConfig'> | null {
    const rowId = sceneRowId(sceneId);
    return D.adConfig?.[rowId] ?? warnMissing('ad config is null, id:', rowId);
  }

  /** Returns one of the scene's pictures for sharing, at random. */
  getWxImgConfig(sceneId: number): RowOf<'wxImg'> | null {
    const rowId = sceneRowId(sceneId);
    const scene = D.wxImgScene?.[rowId];
    if (!scene) return warnMissing('img scene config is null, id:', rowId);

    // Only the first ten pictures are used.
    const index = Math.floor(Math.random() * 10) % scene.ids.length;
    const pictureId = scene.ids[index] ?? 0;
    return D.wxImg?.[pictureId] ?? warnMissing('img config is null, id:', pictureId);
  }
}

/** Returns the id of a scene's row in tables that contain the scenes of all packages. */
function sceneRowId(sceneId: number): number {
  return 1000 * AppConfig.ApkID + sceneId;
}

/** Logs that a row is missing, and returns null in its place. */
function warnMissing(text: string, id: number): null {
  log.warn(text, id);
  return null;
}

/**
 * Converts the JSON that `read` returns to a table. If `read` throws an error or the conversion fails, returns an empty
 * table and logs the error with `file`, the file's text or address.
 */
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

/**
 * Returns the rows of a table file by id. A table without a column of ids has only one row, which is returned itself.
 * Files with another structure keep it.
 */
function tableOf(file: unknown): any {
  if (Array.isArray(file)) return file;
  if (!isTableFile(file)) return createRecord(Object.entries(file ?? {}));

  const { key: columns, value: rows, id: idColumn } = file;
  const records = rows.map((cells) => recordOf(columns, cells));

  const hasIds = idColumn !== undefined && columns.includes(idColumn);
  if (!hasIds) return records[0] ?? createRecord([]);

  return createRecord(records.map((record) => [record[idColumn], record]));
}

/** Creates the record of a row. Empty cells are left out, so that code reading them can have defaults. */
function recordOf(columns: string[], cells: unknown[]): Record<string, any> {
  const namedCells = columns.map((name, index): [string, unknown] => [name, cells[index]]);
  return createRecord(namedCells.filter(([, cell]) => cell !== null));
}

/**
 * The prototype of all records. It is empty, so that looking up an id from outside never finds an inherited property.
 * Records without a prototype would take up twice as much memory.
 */
const EMPTY_PROTOTYPE = Object.freeze(Object.create(null));

function createRecord(entries: [string, unknown][]): Record<string, any> {
  const record = Object.create(EMPTY_PROTOTYPE);
  for (const [key, value] of entries) {
    if (!isUnsafeKey(String(key))) record[key] = value;
  }
  return record;
}

export const configHelper = new ConfigHelper();
