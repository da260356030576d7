// Functions that are missing in browsers from before 2023, such as those of phones that get no more updates. Without them,
// the client wouldn't start there.

import { clonePlainData } from './clonePlainData.ts';
import { roundRect } from './roundRect.ts';

Object.hasOwn ??= (object, key) => !!Object.getOwnPropertyDescriptor(object, key);
globalThis.structuredClone ??= clonePlainData;
for (const { prototype } of [Path2D, CanvasRenderingContext2D]) prototype.roundRect ??= roundRect;
