import { expect, test } from 'vitest';
import { wordFilter } from '../../core/text/WordFilter.ts';
import { readQuickChat } from './quickChat.ts';

const read = (record: object) =>
  readQuickChat({ sender_id: 7, content: JSON.stringify({ uid: 7, sex: 2, ...record }) });

test('of what others send only emotes that there are and short, clean words are shown', () => {
  wordFilter.initMap(['坏蛋']);
  expect(read({ emoji: 2, spine_name: 'emote-03' })).toMatchObject({ emoji: 2, spine_name: 'emote-03', uid: 7 });
  expect(read({ emoji: 2, spine_name: '../face-01' })).toBeNull();
  expect(read({ emoji: -1, quickChat: '你是坏蛋', audioId: '../../x' })).toMatchObject({
    quickChat: '你是**',
    audioId: 0,
    sex: 2,
  });
  expect(read({ quickChat: '买金币加我'.repeat(14) })?.quickChat).toHaveLength(25);
});
