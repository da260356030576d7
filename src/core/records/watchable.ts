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

      // The names of stored entries begin with the name of the record.
      const { customName } = type as { customName?: string };
      if ('__preflg__' in this) this.__preflg__ = customName || nameOfClass(watchedClass);

      for (const [field, descriptor] of Object.entries(Object.getOwnPropertyDescriptors(this))) {
        // The constructor of a `watchable` base class has already turned its fields into accessors.
        const isAccessor = !!descriptor.get;
        if (!isAccessor) watch(this, field, markOf(this, field));
      }
    }
  };

  // The new class keeps the name of the original one.
  Object.defineProperty(watchedClass, 'name', { value: nameOfClass(type) });
  return watchedClass as C;
}

/** Creates a decorator that gives a field this mark. */
function marker(mark: Mark) {
  return (prototype: object, field: string): void => {
    const fieldMarks = marksByClass.get(prototype) ?? new Map<string, Mark>();
    fieldMarks.set(field, mark);
    marksByClass.set(prototype, fieldMarks);
  };
}

/** Returns the mark of a field, which the object's class or one of its base classes has set. */
function markOf(object: object, field: string): Mark | undefined {
  let prototype = Object.getPrototypeOf(object);
  while (prototype) {
    const mark = marksByClass.get(prototype)?.get(field);
    if (mark) return mark;
    prototype = Object.getPrototypeOf(prototype);
  }
  return undefined;
}

/** Replaces a field by accessors that report its changes and, if it is marked as `cacheable`, load its stored value. */
function watch(record: Watched, field: string, mark: Mark | undefined): void {
  if (mark === 'watchignore') {
    // The field stays a plain value, but is left out when the record's fields are listed or copied.
    Object.defineProperty(record, field, { enumerable: false });
    return;
  }

  const isStored = mark === 'cacheable';
  let currentValue = record[field];
  let isLoaded = !isStored;

  const readValue = () => {
    if (!isLoaded) {
      isLoaded = true;
      currentValue = record.getItem!(field, currentValue);
    }
    return currentValue;
  };

  const writeValue = (value: unknown) => {
    const oldValue = readValue();
    currentValue = value;

    // Lists and maps are changed in place and assigned again, so assigning the same object still counts as a change.
    const hasChanged = oldValue !== value || isCompound(value);
    if (hasChanged) record.__dataChanged__?.(field, oldValue, value, isStored);
  };

  Object.defineProperty(record, field, { get: readValue, set: writeValue });
}

/** True for lists, maps and other objects, and for null. */
function isCompound(value: unknown): boolean {
  return typeof value === 'object';
}
