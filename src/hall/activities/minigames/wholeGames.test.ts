/*
 * Plays activities in a complete client that talks to a local hall server in the same process. The
 * setup wraps server handlers and the popup queue, so tests can compare what the player sees with
 * the requests that arrived and the popups that were queued. A typical test opens a window with
 * `open`, taps a node, lets time run with `time.pass` and then looks at the form or at the
 * player's data on the server. Client and player are shared, so items and game progress carry over
 * from one test to the next.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type LocalActivity, SCENES } from '../../../../localhall/activity.ts';
import { addItems, countOf } from '../../../../localhall/handlers/bagItems.ts';
import type { Player } from '../../../../localhall/Players.ts';
import { shopGoods } from '../../../../localhall/tables/shopGoods.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { AdResult } from '../../../core/constants/AdResult.ts';
import { ShopCurrency } from '../../../core/constants/shopGoods.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import type { RequestName } from '../../../core/wire/hallMessages.ts';
import { app } from '../../../engine/app.ts';
import type { Component, ComponentClass } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import { openActivity } from '../../../services/activity/opening.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { UserBeanComp } from '../../widgets/UserBeanComp.ts';
import { boatLayout } from './boats/boat.ts';
import type { MiniGame } from './frame/MiniGame.ts';

const client = new WholeClient();
const { time, hall } = client;
let player: Player;
/** Names of the move requests that have reached the server. */
let moves: RequestName[];
/**
 * Counts calls that queue a popup, whether or not the popup is visible yet.
 */
let popups: number;
/** Whether the server leaves out values that are 0, false or empty. */
let omitsEmpty: boolean;

beforeAll(async () => {
  await client.start();
  // Advertisements count as watched at once, so a move paid with one goes on within the same call.
  hub.adHelper.playAd = (_scene, done) => done(AdResult.WATCHED);
  player = hall.players.find(globalData.myUid)!;

  // The name is recorded before the real handler runs, so a request counts as soon as it arrives,
  // whatever the handler then does with it.
  for (const name of ['claimActivityReward', 'reportActivityAction'] as const) {
    const handler = hall.handlers[name]!;
    hall.handlers[name] = (call: Parameters<typeof handler>[0]) => {
      moves.push(name);
      return handler(call);
    };
  }

  const sendDetails = hall.handlers.getActivityDetail!;
  // `omitsEmpty` is read for each reply, so a test can switch it between two openings of the same
  // window. The details travel as JSON text in `act_data`, which therefore has to be parsed,
  // reduced and written again.
  hall.handlers.getActivityDetail = async (call: Parameters<typeof sendDetails>[0]) => {
    const reply = await sendDetails(call);
    if (omitsEmpty && reply && 'act_data' in reply)
      reply.act_data = JSON.stringify(withoutEmpty(JSON.parse(reply.act_data)));
    return reply;
  };

  // The method is taken off its object here, so the wrapper has to pass `hub.userManager` back in
  // as `this`.
  const { queuePopups } = hub.userManager;
  hub.userManager.queuePopups = (...popup) => {
    popups++;
    queuePopups.apply(hub.userManager, popup);
  };
});
afterAll(() => client.stop());
beforeEach(() => {
  moves = [];
  popups = 0;
  omitsEmpty = false;
});

/**
 * Calls the click handler directly, without looking at whether the node is visible or covered. A
 * node without a listener makes the test throw.
 */
const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);
/**
 * Reports a finished purchase to the server, without going through the shop. The price must be
 * that of goods sold for money.
 */
const pay = (goods_price: number) => {
  const goods = shopGoods.rows.find((row) => row.currency === ShopCurrency.money && row.goods_price === goods_price)!;
  hall.emitPlayerEvent('sold', player, goods, 1);
};
const giveDice = () => addItems(hall, player, [{ prop_id: 11102, prop_num: 2 }]);

type Game = MiniGame & Record<string, any>;

/**
 * Opens an activity as its hall button would, and returns its form one second after the window has
 * appeared.
 */
async function open(actId: number, scene: number): Promise<Game> {
  // Loaded windows can be inactive or belong to another activity, so both are checked.
  const shown = () =>
    [...hub.uiManager.getLoadedUi().values()]
      .map(({ script }) => script as unknown as Game)
      .find((form) => form.node.active && form.parms?.act_id === actId);

  // This isn't awaited, because the simulated client has to keep running while the window loads;
  // `client.until` below does the waiting.
  void hub.activityManager
    .checkStaticActive(scene)
    .then(() => openActivity(hub.activityManager.getBtnData(scene, actId)!));

  await client.until('the window', shown);
  await time.pass(1000);

  return shown()!;
}

/**
 * Returns a button's picture and its name, or the text of the badge that covers the name. Texts with digits, such as
 * countdowns, are ignored.
 */
const lookOf = (button: Node) => {
  const shown = <Part extends Component>(type: ComponentClass<Part>) =>
    button.componentsBelow(type).filter(({ node }) => node.activeInTree);
  // The pattern needs at least one character and allows no digit, so it skips "12:30" as well as
  // an empty label. `findLast` prefers the badge, which comes after the name in the tree.
  return [shown(Sprite)[0]!.picture!.address, shown(Label).findLast(({ text }) => /^\D+$/.test(text))!.text];
};

test('all buttons for features and activities in the hall look different', async () => {
  const { features, activeBtnArr } = hub.uiManager.get_loaded_ui('UiHallMain')!;
  const buttons = [features, activeBtnArr].flatMap(({ children }) => children.filter(({ active }) => active));
  // `flatMap` puts pictures and texts into one flat list. Two buttons with the same picture are
  // therefore reported even if their names differ.
  const looks = buttons.flatMap(lookOf);
  // Without this minimum, the test would also pass in a hall that shows no buttons.
  expect(buttons.length).toBeGreaterThan(25);
  // Keeps just the repetitions, so that a failure names them: of a, b, a, the last one remains,
  // because its first index 0 is below its own index 2.
  expect(looks.filter((one, at) => looks.indexOf(one) < at)).toEqual([]);
});

const isNothing = (value: unknown) => !value || (Array.isArray(value) && !value.length);
/**
 * Drops fields from objects but no elements from arrays, because positions in arrays have a
 * meaning. So `{ a: 0, b: [0, 5] }` becomes `{ b: [0, 5] }`. Fields are filtered before their
 * contents are reduced, so `{ a: { b: 0 } }` becomes `{ a: {} }` and not `{}`.
 */
const withoutEmpty = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(withoutEmpty);
  if (typeof value !== 'object' || !value) return value;
  const fields = Object.entries(value).filter(([, part]) => !isNothing(part));
  return Object.fromEntries(fields.map(([name, part]) => [name, withoutEmpty(part)]));
};

/** The texts in a window, without digits, because numbers may change in the meantime. */
const textsIn = (form: Game) =>
  form.node
    .componentsBelow(Label)
    .filter(({ node }) => node.activeInTree)
    .map(({ text }) => text.replace(/\d/g, '#'));

/**
 * The modules are loaded eagerly because `test.each` needs the list of activities while the tests
 * are being collected. A new file that matches the pattern is tested without any change here.
 */
const files = import.meta.glob<{ activities: LocalActivity[] }>(
  ['../../../../localhall/activities/{minigames.*,buyTiles}.ts', '!../../../../localhall/activities/*.test.ts'],
  { eager: true },
);
const activities = Object.values(files).flatMap((file) => file.activities);

test.each(activities)(
  'the activity $act_name shows the same texts when the server leaves out empty values',
  async (activity) => {
    // Hides the window after reading it, so that the second reading has to open it again.
    const readTexts = async () => {
      const form = await open(activity.act_id, SCENES[activity.scenes[0]!]);
      const texts = textsIn(form);
      hub.uiManager.HideFrm(form.node.name as WindowName);
      return texts;
    };
    const texts = await readTexts();

    omitsEmpty = true;
    expect(await readTexts()).toEqual(texts);
  },
);

interface Case {
  act: number;
  /**
   * The scene whose button opens the game; 5 if left out.
   */
  scene?: number;
  /** Gives the player what the game requires. */
  prepare?(): void;
  /**
   * Called again for each tap, because the right node can change after a move.
   */
  button(form: Game): Node;
  /** Names of the requests that one move sends. */
  sent?: RequestName[];
  /** Whether every move ends with a popup. */
  isShown?: boolean;
}

const GAMES: Record<string, Case> = {
  'the ring of prizes': {
    act: 2126,
    // The window shows one button at a time, for the next way to pay. Once the free draws are used
    // up, that can be the one for advertisements.
    button: (form) => [form.btn_free, form.btn_ad].find(({ active }) => active),
    isShown: true,
  },
  'the prize wheel': {
    act: 2072,
    scene: 30,
    button: (form) => [form.btn_free, form.btn_ad].find(({ active }) => active),
    isShown: true,
  },
  'the card-flipping game': {
    act: 2102,
    prepare: () => pay(3000),
    // Follows the details to another card when `use_num` changes: with 0 it takes the first card,
    // with 1 the second.
    button: (form) => form.cards.children[form.currDetailData.use_num],
    isShown: true,
  },
  'the jigsaw': { act: 2118, scene: 202, button: (form) => form.btnUnlock, sent: ['reportActivityAction'] },
  'the dice game with two kinds of dice': {
    act: 905,
    prepare: giveDice,
    // One move sends two requests here. The test below expects the first soon after the tap and
    // the second by the end of the move.
    button: (form) => form.btn_touzi_n,
    sent: ['reportActivityAction', 'reportActivityAction'],
  },
  'the dragon boat dice game': {
    act: 2060,
    prepare: giveDice,
    button: (form) => form.btn_touzi,
    sent: ['reportActivityAction', 'reportActivityAction'],
  },
};

test.each(Object.entries(GAMES))(
  'in the game %s, a second tap during a move is ignored, and the move ends even if the window is hidden',
  async (_, game) => {
    const { act, scene = 5, prepare, button, sent = ['claimActivityReward'], isShown } = game;
    prepare?.();

    const form = await open(act, scene);
    tap(button(form));
    await time.pass(600);
    tap(button(form));
    // During a move, `leave` must not close the window. The next line checks this, and that the
    // second tap sent nothing.
    form.leave();
    expect([form.node.active, moves]).toEqual([true, sent.slice(0, 1)]);
    // Hides the window through the manager, which works even during a move. The prize popup must
    // then come without the rest of the animation.
    hub.uiManager.HideFrm(form.node.name as WindowName);
    await time.pass(300);
    if (isShown) expect(popups).toBe(1);
    // In dice games, a piece that was still moving when the window was hidden finishes its move now.
    await open(act, scene);
    await time.pass(9000);
    // `form` still comes from the first opening. The test relies on the manager showing the same
    // form again after it was hidden.
    expect([form.isBusy, moves]).toEqual([false, sent]);
    tap(button(form));
    await time.pass(12_000);
    expect(moves).toEqual([...sent, ...sent]);
    if (isShown) expect(popups).toBe(2);
    // Now that no move is running, the same call does close the window.
    form.leave();
    expect(form.node.active).toBe(false);
  },
);

test.each([
  ['the ring of prizes', 2126, 5, 'btn_free'],
  ['the prize wheel', 2072, 30, 'btn_free'],
  ['the box of prizes', 2134, 202, 'btn_free'],
  ['the VIP sign-in', 1133, 5, 'btn_signin'],
])(
  'the player’s balances in the hall don’t reveal a prize of %s before its animation has shown it',
  async (_, act, scene, button) => {
    // Forgets the progress in these games, so that the free draws spent by earlier tests are
    // available again.
    for (const game of ['c10Wheel', 'lottery', 'digBox', 'digBoxPrizes', 'vipSignIn']) delete player.more[game];
    // Larger amounts are rounded, which would hide a small prize.
    addItems(hall, player, [{ prop_id: 2, prop_num: 5000 - countOf(player, 2) }]);

    const [purse] = hub.uiManager.get_loaded_ui('UiHallMain')!.node.componentsBelow(UserBeanComp);
    // Reads the labels in the hall rather than the player's data on the server, which may already
    // include the prize.
    const balances = () => ['gold/num', 'diamond/num'].map((path) => purse!.node.find(path)!.component(Label)!.text);

    const form = await open(act, scene);
    const before = balances();
    // In all of these games, this wins coins or diamonds.
    const random = vi.spyOn(Math, 'random').mockReturnValue(0.75);
    tap(form[button]);
    // The server runs in this process, so the mocked `Math.random` also decides its draw. The mock
    // stays until the request has had time to arrive.
    await time.pass(500);
    random.mockRestore();
    expect(balances()).toEqual(before);
    await time.pass(12_000);
    expect(balances()).not.toEqual(before);
    form.leave();
  },
);

test('if the connection drops while the piece of a dice game is moving, it arrives later and the player doesn’t pay for a second roll', async () => {
  giveDice();

  const dice = () => countOf(player, 11102);
  const before = dice();

  tap((await open(905, 5)).btn_touzi_n);
  // Long enough for the roll to reach the server, but too short for the piece to arrive.
  await time.pass(1200);
  client.line.cut();
  await time.pass(30_000);

  const form = await open(905, 5);
  await time.pass(9000);

  // This is the server's record of the walk: the piece has arrived when `current` equals `next`.
  const walk = player.more.monopoly as { current: number; next: number };
  expect([form.isBusy, walk.current]).toEqual([false, walk.next]);
  // A lower limit instead of an exact number, so dice won on the way wouldn't fail the test.
  expect(dice()).toBeGreaterThanOrEqual(before - 1);
});

test('the player gets the prize for an advertisement even if the connection drops while it plays', async () => {
  const form = await open(2081, 30);
  const originalPlayAd = hub.adHelper.playAd;
  hub.adHelper.playAd = (_scene, done) => {
    // The advertisement covers the game, which doesn't connect again before it is back in the foreground.
    app.hidden.emit();
    client.line.cut();
    // The result arrives while the line is still cut, and before the game is in the foreground
    // again. The claim therefore has to wait for the new connection.
    time.after(30, () => {
      done(AdResult.WATCHED);
      app.shown.emit();
    });
  };

  tap(form.btn_open);
  await time.pass(10_000);
  hub.adHelper.playAd = originalPlayAd;
  // `moves` is filled by the server's handlers, so this proves that the claim was delivered and
  // not just attempted.
  expect(moves).toContain('claimActivityReward');
});

test('in the boat race, reloading the data doesn’t stop a moving boat, and the race looks normal when it is reopened after an interrupted move', async () => {
  const form = await open(2101, 5);
  // Changes the distance in the server's data while the window is hidden. The window learns of it
  // when it opens, and then moves the boat there.
  const moveBoat = async (dis: number) => {
    hub.uiManager.HideFrm(form.node.name as WindowName);
    Object.assign(player.more.boat as object, { dis });
    await open(2101, 5);
  };
  await moveBoat(2600);

  const boats = () => form.lanes.children.map((node: Node) => fieldsOf(node, boatLayout));
  const tag = () => boats().find(({ me }: { me: Node }) => me.active).tag.node.active;

  // The tag of the player's own boat is hidden while the boat moves, so it tells here whether the
  // move is still running.
  expect(tag()).toBe(false);
  void form.refresh();
  await time.pass(100);
  expect(tag()).toBe(false);
  await time.pass(3500);
  expect([tag(), form.finger.active]).toEqual([true, false]);
  // The first call starts a move to 2900, and the second interrupts it after a second. The
  // distance is then the same as before, so the boat has to appear at rest.
  await moveBoat(2900);
  await moveBoat(2900);
  expect([tag(), form.finger.active]).toEqual([true, false]);
});

test('in the boat race, the other boats move on at midnight even if the player’s own boat hasn’t moved', async () => {
  const form = await open(2101, 5);
  const leaderText = () => fieldsOf(form.lanes.children[0], boatLayout).tag.text;
  const { dis } = form.currDetailData.show_boat[0];
  expect(leaderText()).toContain(`${dis}米`);

  const sendDetails = hall.handlers.getActivityDetail!;
  hall.handlers.getActivityDetail = async (call: Parameters<typeof sendDetails>[0]) => {
    const reply = (await sendDetails(call)) as { act_data: string };
    // The comma in the pattern keeps longer numbers intact: with a distance of 500, `"dis":5000,`
    // doesn't match.
    return { ...reply, act_data: reply.act_data.replaceAll(`"dis":${dis},`, `"dis":${dis + 80},`) } as any;
  };
  // Calls the renewal directly instead of letting the clock run until midnight.
  form.renew();
  await time.pass(1000);
  // Restored before the check, so that a failure doesn't leave the changed handler to later tests.
  hall.handlers.getActivityDetail = sendDetails;
  expect(leaderText()).toContain(`${dis + 80}米`);
});

test('the holiday page shows that its activities couldn’t be loaded, instead of announcing that they start soon', async () => {
  const { activityManager } = hub;
  const original = activityManager.checkStaticActive;
  const form = (await hub.uiManager.getUiFrmPromise('uiActHolidayCollection'))!;
  const states = [];
  // `null` stands for a list that couldn't be loaded, and an empty array for one that was loaded
  // but has no activities.
  for (const list of [null, []]) {
    activityManager.checkStaticActive = async () => list;
    form.show({ act_id: 919 });
    await time.pass(1000);
    states.push(['lost', 'empty'].map((part) => form.note.node.child(part)!.active));
  }

  activityManager.checkStaticActive = original;
  form.hide();
  expect(states).toEqual([
    [true, false],
    [false, true],
  ]);
});
