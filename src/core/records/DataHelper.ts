import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { watchignore } from './watchable.ts';

/**
 * Base class of records whose `cacheable` fields survive a restart. Each of them is stored as an entry of its own,
 * under the record's name followed by that of the field.
 */
export class DataHelper {
  /** The record's name, set by `watchable`. */
  @watchignore __preflg__ = '';

  /** Stores the value of a field, wrapped in a record, as JSON. */
  setItem(field: string, value: unknown): void {
    storage.set(this.__preflg__ + field, JSON.stringify({ data: value }));
  }

  /** Returns the stored value of a field, or `defaultValue` if there is no entry, or if it can't be read. */
  getItem<T>(field: string, defaultValue: T): T {
    const text = storage.get(this.__preflg__ + field);
    if (!text) return defaultValue;

    try {
      return JSON.parse(text).data;
    } catch (error) {
      log.warn('unreadable entry', this.__preflg__ + field, error);
      return defaultValue;
    }
  }

  /**
   * Called by the accessors that `watchable` creates, whenever a field has changed. `cacheable` is true if the field is
   * stored.
   */
  __dataChanged__(field: string, oldValue: unknown, value: unknown, cacheable: boolean): void {
    this.dataChanged(field, oldValue, value);
    // `dataChanged` may have assigned the field again, so its newest value is stored.
    if (cacheable) this.setItem(field, Reflect.get(this, field));
  }

  /** Called for every change, before it is stored. */
  dataChanged(_field: string, _old: unknown, _value: unknown): void {}
}
