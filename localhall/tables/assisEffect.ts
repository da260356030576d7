import type { TableRows } from '../resources.ts';

/**
 * How assistants are shown: their animations at rest, after a present and after a tap, and the position of their speech
 * bubble.
 */
// biome-ignore format: a table
export const assisEffect: TableRows<'assisEffect'> = {
  id: 'id',
  rows: [
    { id: 1, resPath: 'assistant://cat', standbyAni: [100, 101], interactionAni: [102], clickAni: [103], boneOffset: [0, 466] },
    { id: 2, resPath: 'assistant://panda', standbyAni: [100, 201], interactionAni: [202], clickAni: [203], boneOffset: [0, 466] },
    { id: 3, resPath: 'assistant://fox', standbyAni: [100, 301], interactionAni: [302], clickAni: [303], boneOffset: [0, 466] },
    { id: 4, resPath: 'assistant://rabbit', standbyAni: [100, 401], interactionAni: [402], clickAni: [403], boneOffset: [0, 466] },
  ],
};
