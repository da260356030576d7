import { log } from '../../engine/log.ts';
import type { Vec3 } from '../../engine/math.ts';
import { isUnsafeKey } from './remoteJson.ts';

type Data = Record<string, any>;

/** Copies a value with all lists and records in it, so that changes to the copy don't affect the original. */
export function DeepCopy<T>(value: T): T {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(DeepCopy) as T;

  const copy: Data = {};
  for (const key in value) {
    if (!isUnsafeKey(key)) copy[key] = DeepCopy(value[key]);
  }
  return copy as T;
}

/**
 * Merges `source` into `target`: numbers are added, texts and lists appended, records merged, and true replaces false.
 * Values that are 0, false, null or an empty text change nothing.
 */
export function combineData(target: Data, source: Data): void {
  for (const key in source) {
    const value = source[key];
    if (!value || isUnsafeKey(key)) continue;

    const oldValue = target[key];
    const hasOtherType = oldValue && typeof oldValue !== typeof value;
    if (hasOtherType) {
      log.error('combineData:类型无法合并方法 键值：', key);
      continue;
    }

    if (typeof value === 'boolean') {
      target[key] = value;
    } else if (typeof value === 'number') {
      target[key] = (oldValue || 0) + value;
    } else if (typeof value === 'string') {
      target[key] = (oldValue || '') + value;
    } else if (Array.isArray(value)) {
      const oldList = Array.isArray(oldValue) ? oldValue : [];
      target[key] = [...oldList, ...value];
    } else if (typeof value === 'object') {
      if (!isRecord(oldValue)) target[key] = {};
      combineData(target[key], value);
    } else {
      log.warn('combineData:无法合并类型', value);
    }
  }
}

/** Splits a list into groups of `size`. The last one may be smaller. */
export function groupNumbers<T>(list: readonly T[], size: number): T[][] {
  const groups: T[][] = [];
  const groupSize = Math.max(size, 1);
  for (let start = 0; start < list.length; start += groupSize) {
    groups.push(list.slice(start, start + groupSize));
  }
  return groups;
}

export function getDistance(a: Vec3, b: Vec3): number {
  return Math.hypot(a.x - b.x, a.y - b.y, a.z - b.z);
}

function isRecord(value: unknown): value is Data {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
