import { overHall } from '../../../demo/enterHall.ts';

export const shots = {
  UiBfMain: overHall('UiBfMain'),
  UiBfJoin: overHall('UiBfJoin'),
  UiBfMyRoom: overHall('UiBfMyRoom'),
  UiBfCreate: overHall('UiBfCreate'),
  UiBfAddGame: overHall('UiBfAddGame'),
  UiBfFriendList: overHall('UiBfFriendList'),
};
