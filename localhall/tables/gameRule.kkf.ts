import type { TableRows } from '../resources.ts';

export const gameRule: TableRows<'gameRule'>['rows'] = [
  {
    ruleid: 443,
    gameid: 4118,
    rulename: '开口翻',
    roomid: [2231, 2232, 2233],
    recommend: 1,
    goto: 443,
    minIcon: 'art://item-wild-card',
  },
  // In the first room, the hand goes on after a win.
  { ruleid: 444, gameid: 4120, rulename: '疯狂开口翻', roomid: [2241, 2242], specialrule: ['血战', ''] },
];
