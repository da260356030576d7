/*
 * Shows an example table and, once that is done, opens the chat window over it.
 */
import { openForm } from '../../demo/shots.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { showExampleTable } from '../exampleTable.ts';

export const shots = {
  Mjchat: async () => {
    await showExampleTable(new mjDataBase(), () => {});
    await openForm('Mjchat');
  },
};
