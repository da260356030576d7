import { test } from 'vitest';
import type { HallServer } from '../../../localhall/HallServer.ts';
import type { Handlers } from '../../../localhall/handler.ts';
import { request } from '../../net/request.ts';
import type { DefaultsOf } from './defaultFields.ts';
import { request as defineRequest, push } from './defineMessages.ts';
import { Hall } from './hallMessages.ts';
import { handlePush, isPush, onPush } from './pushes.ts';

// This file is never run. `npm run check` compiles it and reports every `@ts-expect-error` above a line that compiles.

declare const hall: HallServer;

test('request accepts only existing requests, with the right fields', async () => {
  const reply = await request(Hall.claimLevelRewards, { levels: [1] });
  const _count: number | undefined = reply?.reward.length;

  await request(Hall.getClaimableLevels);
  await request(Hall.getClaimableLevels, {}, { timeout: 3 });
  // @ts-expect-error: misspelt request
  await request(Hall.claimLevelReward, { levels: [1] });
  // @ts-expect-error: missing fields
  await request(Hall.claimLevelRewards);
  // @ts-expect-error: missing field
  await request(Hall.claimLevelRewards, {});
  // @ts-expect-error: wrong type
  await request(Hall.claimLevelRewards, { levels: 1 });
  // @ts-expect-error: unknown field
  await request(Hall.claimLevelRewards, { levels: [1], level: 1 });
  // @ts-expect-error: this request has no fields
  await request(Hall.getClaimableLevels, { levels: [1] });
  // @ts-expect-error: a push message can't be requested
  await request(Hall.accountLevelChanged);
  // @ts-expect-error: unknown field of the reply
  reply?.rewards;
});

test('handlers on the server exist only for requests, and must return the complete reply', () => {
  const _handlers: Handlers = {
    claimLevelRewards: ({ fields }) => ({ reward: fields.levels.map((prop_id) => ({ prop_id, prop_num: 1 })) }),
    // @ts-expect-error: the reward is missing
    getTasks: () => ({}),
    // @ts-expect-error: unknown field of the request
    claimTask: ({ fields }) => (fields.taskId ? {} : undefined),
    // @ts-expect-error: push messages have no handlers on the server
    accountLevelChanged: () => ({}),
  };
  // @ts-expect-error: misspelt request
  const _misspelt: Handlers = { claimLevelReward: () => ({ reward: [] }) };
});

test('the local hall sends only existing push messages, with the right content', () => {
  hall.push(1, Hall.accountLevelChanged, { new_level: 2, account_exp: 0 });
  // @ts-expect-error: misspelt message
  hall.push(1, Hall.accountLevelChange, { new_level: 2, account_exp: 0 });
  // @ts-expect-error: missing field
  hall.push(1, Hall.accountLevelChanged, { new_level: 2 });
  // @ts-expect-error: unknown field
  hall.push(1, Hall.accountLevelChanged, { new_level: 2, account_exp: 0, level: 2 });
});

test('handlers on the client can only read fields that the push message has', () => {
  onPush(Hall.accountLevelChanged, ({ new_level }) => new_level + 1);
  // @ts-expect-error: unknown field
  onPush(Hall.accountLevelChanged, ({ level }) => level);

  const receive = (id: number, message: unknown) => {
    if (isPush(Hall.accountLevelChanged, id, message)) message.new_level.toFixed();
    // @ts-expect-error: another message may have arrived
    message.new_level;
    handlePush({ accountLevelChanged: ({ new_level }) => new_level }, id, message);
    // @ts-expect-error: misspelt message
    handlePush({ accountLevelChange: () => {} }, id, message);
  };

  return receive;
});

test('definitions of messages accept only known kinds of fields', () => {
  defineRequest(1, { id: 'int', names: 'text[]?' });
  push<{ id: number }>(2, { id: 0 });
  // @ts-expect-error: unknown kind
  defineRequest(1, { id: 'integer' });
});

test('default values are accepted only for fields that the message has', () => {
  interface Mail {
    id: number;
    state: number;
  }
  interface Content {
    count: number;
    mails: Mail[];
    mailsByPlayer: Record<number, Mail>;
    latest: { mail: Mail };
  }
  const getMails = defineRequest(1);

  getMails.returns<Content>({ count: 0, mails: [{ state: 0 }], mailsByPlayer: [{ state: 0 }], latest: {} });
  // @ts-expect-error: misspelt field
  getMails.returns<Content>({ counts: 0 });
  // @ts-expect-error: misspelt field in a list
  getMails.returns<Content>({ mails: [{ states: 0 }] });
  // @ts-expect-error: misspelt field in a record with arbitrary keys
  getMails.returns<Content>({ mailsByPlayer: [{ states: 0 }] });
  // @ts-expect-error: misspelt field in a nested object
  getMails.returns<Content>({ latest: { mail: { states: 0 } } });
  // @ts-expect-error: wrong type
  getMails.returns<Content>({ count: '' });

  push<Content>(2, { mails: [{ state: 0 }] });
  // @ts-expect-error: misspelt field of a push message
  push<Content>(2, { mails: [{ states: 0 }] });

  // @ts-expect-error: misspelt field of a shared constant
  const _misspelt: DefaultsOf<Mail> = { id: 0, states: 0 };
});
