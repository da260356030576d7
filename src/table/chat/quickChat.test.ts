/*
 * Checks how chat records are read and shown. One test passes JSON through `readQuickChat`; the
 * other calls the friend room's arrival handler with a stubbed UI that collects the texts.
 */
import { expect, test } from 'vitest';
import { wordFilter } from '../../core/text/WordFilter.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { friendsArrivalHandlers } from '../friends/friendsSteps.ts';
import { readQuickChat } from './quickChat.ts';

const read = (record: object) =>
  readQuickChat({ sender_id: 7, content: JSON.stringify({ uid: 7, sex: 2, ...record }) });

test('ignores unknown emotes from other players, and shortens and censors their text', () => {
  wordFilter.initMap(['坏蛋']);
  expect(read({ emoji: 2, spine_name: 'emote-03' })).toMatchObject({ emoji: 2, spine_name: 'emote-03', uid: 7 });
  expect(read({ emoji: 2, spine_name: '../face-01' })).toBeNull();
  // `Number` turns this `audioId` into NaN, so the reader falls back to 0.
  expect(read({ emoji: -1, quickChat: '你是坏蛋', audioId: '../../x' })).toMatchObject({
    quickChat: '你是**',
    audioId: 0,
    sex: 2,
  });
  // The text has 5 × 14 = 70 characters, of which 24 are kept; the ellipsis is the 25th.
  expect(read({ quickChat: '买金币加我'.repeat(14) })?.quickChat).toHaveLength(25);
});

test('in friend rooms, a phrase isn’t shown a second time to the player who sent it', () => {
  const shownTexts: string[] = [];
  hub.uiManager = { get_loaded_ui: () => ({ talk: (_view: number, text: string) => shownTexts.push(text) }) } as never;
  // Makes player 7 the sender, so only the text of player 8 may appear.
  setSession({ myUid: 7 });

  for (const uid of [7, 8]) {
    friendsArrivalHandlers[Hall.friendRoomChatReceived.id]!({} as never, {
      msg_type: 2,
      content: JSON.stringify({ uid, quickChat: `${uid}` }),
    });
  }

  expect(shownTexts).toEqual(['8']);
});
