import { openForm } from '../../demo/shots.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { showTableOf } from '../exampleTable.ts';

export const shots = {
  Mjchat: async () => {
    await showTableOf(new mjDataBase(), () => {});
    await openForm('Mjchat');
  },
};
