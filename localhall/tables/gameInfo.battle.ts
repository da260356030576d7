import type { TableRows } from '../resources.ts';
import { rulesText } from './gameInfo.ts';

export const gameInfo: TableRows<'gameInfo'>['rows'] = [{ gameid: 4148, name: '红中血流', ...rulesText(4148) }];
