import { type Class, nameOfClass } from '../../engine/registry.ts';

type Mark = 'cacheable' | 'watchignore';

interface Watched {
  [field: string]: unknown;
  __preflg__?: string;
  __dataChanged__?(field: string, oldValue: unknown, value: unknown, cacheable: boolean): void;
  getItem?<T>(field: string, def: T): T;
}

/** The fields that decorators such as `@cacheable` have marked, by the prototype of their class. */
const marksByClass = new WeakMap<object, Map<string, Mark>>();

/** Marks a field that is stored on every change, and loaded from storage when it is first used. */
export const cacheable = marker('cacheable');

/** Marks a field that stays a plain value, whose changes aren't reported. */
export const watchignore = marker('watchignore');

/**
 * Turns the fields that an object has after its construction into accessors, which report every change to its
 * `__dataChanged__`. Fields added later stay plain.
 */
export function watchable<C extends Class<any>>(type: C): C {
  const watchedClass = class extends (type as Class<Watched>) {
    constructor(...args: any[]) {
      super(...args);
      if ('__preflg__' in this)
        this.__preflg__ = (type as { customName?: string }).customName || nameOfClass(watchedClass);

      for (const [field, { get }] of Object.entries(Object.getOwnPropertyDescriptors(this))) {
        // Skips the fields of a `watchable` base class, which already reports their changes.
        if (!get) watch(this, field, markOf(this, field));
      }
    }
  };

  Object.defineProperty(watchedClass, 'name', { value: nameOfClass(type) });
  return watchedClass as unknown as C;
}

function marker(mark: Mark) {
  return (prototype: object, field: string): void => {
    const fieldMarks = marksByClass.get(prototype) ?? new Map<string, Mark>();
    marksByClass.set(prototype, fieldMarks.set(field, mark));
  };
}

function markOf(object: object, field: string): Mark | undefined {
  for (let type = Object.getPrototypeOf(object); type; type = Object.getPrototypeOf(type)) {
    const mark = marksByClass.get(type)?.get(field);
    if (mark) return mark;
  }
  return undefined;
}

function watch(record: Watched, field: string, mark: Mark | undefined): void {
  if (mark === 'watchignore') {
    Object.defineProperty(record, field, { enumerable: false });
    return;
  }

  let currentValue = record[field];
  let isLoaded = mark !== 'cacheable';
  const readValue = () => {
    if (!isLoaded) {
      isLoaded = true;
      currentValue = record.getItem!(field, currentValue);
    }
    return currentValue;
  };

  Object.defineProperty(record, field, {
    get: readValue,
    set(value: unknown) {
      const oldValue = readValue();
      currentValue = value;
      if (isCompound(oldValue) || isCompound(value) || oldValue !== value) {
        record.__dataChanged__?.(field, oldValue, value, mark === 'cacheable');
      }
    },
  });
}

/** Lists and maps are changed in place and assigned again, so assigning the same object still counts as a change. */
function isCompound(value: unknown): boolean {
  return typeof value === 'object';
}
