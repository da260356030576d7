// Functions that are missing in browsers from before 2023, such as those of phones that get no more updates. Without them,
// the client wouldn't start there.

import { roundRect } from './roundRect.ts';

Object.hasOwn ??= (object, key) => !!Object.getOwnPropertyDescriptor(object, key);
globalThis.structuredClone ??= clone;
for (const { prototype } of [Path2D, CanvasRenderingContext2D]) prototype.roundRect ??= roundRect;

/** Copies plain data. */
function clone<T>(value: T): T {
  if (typeof value !== 'object' || value === null) return value;
  if (Array.isArray(value)) return value.map(clone) as T;
  if (value instanceof Map) return new Map(clone([...value])) as T;
  if (value instanceof Set) return new Set(clone([...value])) as T;
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, clone(field)])) as T;
}
