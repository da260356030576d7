/*
 * Plays the new players' story from login to gift against a hall in the same process, on a clock
 * that the tests move forward. The tests share one client and one player, so they depend on what
 * earlier ones leave behind. The first test sees the story of a first login; the others set the
 * player back with `restartStory`, then disturb or delay the story and check how it goes on. A
 * test that replaces a handler, a setting or the frame rate has to restore it for the tests after
 * it.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { deskOf } from '../../../../localhall/Desk.ts';
import { refuse } from '../../../../localhall/handler.ts';
import { botProfileOf } from '../../../../localhall/handlers/userOthers.ts';
import { RoomError } from '../../../../localhall/tables/roomErrors.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { AppConfig } from '../../../core/config/AppConfig.ts';
import { D, rowsOf } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import { preloadRequested } from '../../../engine/assets/preloading.ts';
import { Material } from '../../../engine/space/Material.ts';
import { hub } from '../../../hub.ts';
import { LoginMethod } from '../../../net/login/channels.ts';
import { me } from '../../../services/player/me.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../ui/forms/Forms.ts';
import { overallStats } from '../../me/profile/played.ts';

const client = new WholeClient();
const { time, hall, line, problems } = client;
/**
 * Bound, because `until` would lose its client when called as a plain function.
 */
const until = client.until.bind(client);

// The flag has to be set before the client starts, so that its login already counts as the
// player's first.
beforeAll(async () => {
  hall.players.firstLogin = true;
  await client.start();
});
// Empties the array in place, because `client` holds the same one. Tests that cut the line may
// leave entries that must not count against a later test.
afterEach(() => {
  problems.length = 0;
});
afterAll(() => client.stop());

/**
 * The hall's own record, looked up on each call. The client keeps a separate copy in `me()`.
 */
const player = () => hall.players.find(globalData.myUid)!;
const isShown = (name: WindowName) => hub.uiManager.getUIVisible(name);
/**
 * No single condition is enough: the story's window is also hidden while the hand is played, and
 * the gift opens in the hall before the last scene.
 */
const isOver = () =>
  hub.scenceManager.isInHall() &&
  !hub.storyGuideHelper.isGuideIng &&
  !isShown('uiHallStoryGuide') &&
  !isShown('UiNewGift');

/**
 * Resets the player to a new one without a portrait, then drops the connection so that the story starts again at this
 * step.
 */
async function restartStory(step = 0): Promise<void> {
  Object.assign(player(), { story: step, more: {} });
  // Set in the hall and in the client, since earlier tests have already played the hand. It adds
  // 6,000 beans and one played hand, hence the 106,000 and 1 expected at the end.
  const newUser = { all_ju: 0, gold_bean: 100_000, head: '' };
  Object.assign(player().user, newUser);
  Object.assign(me(), newUser);
  line.cut();
  await client.seen('uiHallStoryGuide');
}

/** Waits for the gift at the end of the new players' story, and closes its window without taking it. */
async function finishStory(): Promise<void> {
  await client.seen('UiNewGift', 300);
  // Closing the window counts as declining the gift. Scene 11 still has to play after that, so the
  // story isn't over at once.
  hub.uiManager.HideFrm('UiNewGift');
  await until('the end', isOver, 60);
}

test('the new players’ story runs automatically, lets the player win a hand, and ends in the hall even if the gift isn’t taken', async () => {
  expect((['uiHallStoryGuide', 'UiNewPlayerGift'] as const).map(isShown)).toEqual([true, false]);
  await client.seen('UiGameUser', 60);
  await until('the turn', () => globalData.deskStateType === DeskState.playing);
  // Taken during the hand, because the player no longer has a desk once the story has ended, and
  // the uids are needed below.
  const { players } = deskOf(hall, player())!;
  await finishStory();
  // Step 12 follows the last scene, 11, and has no scene of its own.
  expect(player()).toMatchObject({ story: 12, place: { desk_id: 0 }, user: { gold_bean: 106_000, all_ju: 1 } });

  // The hand also counts in the player's profile, which adds up the results of all rule sets.
  const ruleIds = rowsOf(D.gameRule).map(({ ruleid }) => ruleid);
  // Not awaited here: the reply needs the clock to move on, and that happens only in the next
  // line.
  const request = hub.userService.getGameHistorical(globalData.myUid, ruleIds);
  await time.pass(1000);
  const results = successOrNull(await request)!.data;
  expect(overallStats(results)).toEqual({ hands: 1, rate: '100%' });

  // Replays of the hand load the profiles of its players again, and still show the story's characters.
  expect(players.slice(0, 3).map((uid) => botProfileOf(uid).name)).toEqual(['老竹', '小满', '阿福']);
  expect(problems).toEqual([]);
});

test.each([3, 5, 7, 11, 17, 23])(
  'the new players’ story continues even if the connection drops every %i s',
  async (seconds) => {
    await restartStory();

    // Counts story time, not real time. With a drop every 23 s, the test gives up at 920 s, after
    // 40 drops.
    for (let elapsed = 0; !isOver(); elapsed += seconds) {
      if (elapsed > 900) throw new Error(`still at step ${hub.storyGuideHelper.curGuide}`);
      await time.pass(1000 * seconds);
      // The story would wait at this step for as long as the gift is open.
      if (isShown('UiNewGift')) hub.uiManager.HideFrm('UiNewGift');
      line.cut();
    }

    // The balance also shows that no jackpot was won, because the table of the story has none.
    expect(player()).toMatchObject({ story: 12, user: { gold_bean: 106_000, all_ju: 1 } });
  },
);

test('in the new players’ story, a line of text appears just as fast on a slow phone', async () => {
  await restartStory();
  const story = hub.uiManager.get_loaded_ui('uiHallStoryGuide')!;
  // A frame now lasts 0.2 s, so 0.7 s has room for only three or four. A line that grew by one
  // letter per frame would miss the limit below; `type` goes by elapsed time instead.
  time.frameRate = 5;
  await until('a letter', () => story.desc.text);
  // The button to continue appears only after the last letter, so it marks the end of the line.
  await until('the whole line', () => story.next.active, 0.7);
  time.frameRate = 60;
});

test('the new players’ story begins only when its pictures have loaded', async () => {
  let finishLoading = () => {};
  const pictures = new Promise<void>((done) => {
    finishLoading = done;
  });
  // Adds a promise that stays open to each preload, which keeps `showGuide` waiting before its
  // first step.
  const stop = preloadRequested.on((_, loads) => void loads.push(pictures));
  // The previous test leaves the story running. Hiding it resets its scene; otherwise `showGuide`
  // would take the restart for the scene already shown and return at once.
  hub.uiManager.HideFrm('uiHallStoryGuide');
  await restartStory();
  // Has to stay below `PICTURE_TIMEOUT`, 15 s, after which the scene begins without its pictures.
  await time.pass(5000);

  const { talkRoot } = hub.uiManager.get_loaded_ui('uiHallStoryGuide')!;
  expect(talkRoot.active).toBe(false);
  stop();
  finishLoading();
  // Scene 0 waits 1.5 s before its first line, which leaves one second to spare.
  await time.pass(2500);
  expect(talkRoot.active).toBe(true);
});

test('the new players’ story waits while the player verifies their identity, and until they have closed the reward for it', async () => {
  player().identity = { id: '', name: '' };
  // Makes the hall's client ask for the identity, by listing its own `ApkID`.
  D.globalConfig[16] = { globalArry: [AppConfig.ApkID] };
  await restartStory();
  // The lines of scene 0 stay for about three seconds each, so a minute would be enough to reach
  // the table if the countdown weren't paused.
  await time.pass(60_000);
  expect([isShown('uiVerify'), isShown('uiHallStoryGuide'), isAtTable()]).toEqual([true, true, false]);

  // Removed before the form is sent, so that later logins don't ask again.
  delete D.globalConfig[16];
  const form = hub.uiManager.get_loaded_ui('uiVerify')!;
  form.EditBox_name.text = '李四';
  form.EditBox_id.text = '110101199003070011';
  UIEventListener.Get(form.btn_get).click();
  await client.seen('UiPropRewards');
  // The same check for the second window in `isPopupInFront`, the reward.
  await time.pass(60_000);
  expect([isShown('UiPropRewards'), isShown('uiHallStoryGuide'), isAtTable()]).toEqual([true, true, false]);

  hub.uiManager.HideFrm('UiPropRewards');
  await until('the table', isAtTable);
  await finishStory();
});

/**
 * The client's view, whereas `hasDesk` asks the hall, which assigns the desk before the client has
 * opened the table. Both must be declared above the `test.each` below, which reads them while the
 * tests are being registered.
 */
const isAtTable = () => !hub.scenceManager.isInHall();
const hasDesk = () => player().place.desk_id > 0;

test('the new players’ story still reaches its end if the connection drops while its hand is being settled', async () => {
  await restartStory();
  await until('the table', isAtTable);
  // The result of the hand is still on its way when the desk closes, so it is lost.
  const { setPlace } = hall;
  // Replaces only the next call, which comes when the player loses the desk. The real function
  // runs first, so the hall has recorded the change before the line drops.
  vi.spyOn(hall, 'setPlace').mockImplementationOnce((...place) => {
    setPlace.apply(hall, place);
    line.cut();
  });
  await until('the end of the hand', () => !hasDesk(), 120);
  await finishStory();
});

test('the new players’ story still reaches its end if the connection drops before the result of its hand arrives', async () => {
  await restartStory();
  await until('the hands', () => isAtTable() && globalData.deskStateType === DeskState.over, 300);
  // Muted before the desk closes, so the hall finishes the hand without the client hearing of it.
  // The cut afterwards makes the client connect again.
  hall.muteConnection(globalData.myUid);
  await until('the end of the hand', () => !hasDesk(), 60);
  line.cut();
  await finishStory();
});

test('a player who leaves the table of the new players’ story for another one still sees the end of the story, even if the current step can’t be loaded', async () => {
  await restartStory();
  await until('the question', () => isAtTable() && isShown('uiHallStoryGuide'));

  const { getStoryStep: stepHandler } = hall.handlers;
  // Never answers, so the client can't learn the current step on its way back to the hall. The
  // real handler returns once the player sits at the other table.
  hall.handlers.getStoryStep = () => new Promise<never>(() => {});
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await until('the hall', () => !isAtTable());
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  await until('the other table', isAtTable);
  hall.handlers.getStoryStep = stepHandler;
  await finishStory();
});

test.each([
  ['a player who logs out before the table of the new players’ story opens only sees the login screen', hasDesk],
  ['a player who logs out at the table of the new players’ story only sees the login screen', isAtTable],
])('%s', async (_when, isReached) => {
  await restartStory();
  await until('the moment', isReached);
  hub.scenceManager._enter_loginMain();
  await client.seen('uiLoginMain');

  // Checks every second rather than once at the end, because a table or story that opens late
  // might be visible only briefly.
  for (let second = 0; second < 20; second++) {
    await time.pass(1000);
    expect([isAtTable(), isShown('uiHallStoryGuide')]).toEqual([false, false]);
  }

  hub.loginService.call_login({ loginMethod: LoginMethod.GUEST });
  await until('the login', () => globalData.loginState);
  await until('the table', isAtTable);
  await finishStory();
});

test('a player who is refused a seat for the new players’ story can play elsewhere, and then sees the end of the story', async () => {
  const { startStoryHand: startHandler } = hall.handlers;
  hall.handlers.startStoryHand = () => refuse(RoomError.NO_SUCH_ROOM);
  await restartStory();
  // The refusal closes the story's window and leaves the player in the hall. The handler is
  // restored only then, so the refused request can't reach the real one.
  await until('the hall', () => !isShown('uiHallStoryGuide'));
  hall.handlers.startStoryHand = startHandler;
  expect(hub.scenceManager.isInHall()).toBe(true);
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  // Continuing the story has no effect while the player is on the way to a table.
  hub.storyGuideHelper.loginCheckGuide();
  await until('the settlement', () => isShown('uiGamediss'), 900);
  await client.seen('UiNewGift', 60);
  hub.uiManager.HideFrm('UiNewGift');
  await until('the end', () => isOver() && player().story === 12);
});

test('the new players’ story opens its table even if the server takes seven seconds to assign the seat', async () => {
  const { startStoryHand: startHandler } = hall.handlers;
  hall.handlers.startStoryHand = async (call) => {
    // Waits on the tests' clock, so the seven seconds pass only as the story's own time does.
    await new Promise<void>((resolve) => time.after(7000, resolve));
    return startHandler!(call);
  };
  await restartStory();
  await until('the table', isAtTable);
  hall.handlers.startStoryHand = startHandler;
  await finishStory();
});

test('the hall shows its activities once the new players’ story has ended there', async () => {
  // Step 9 comes after the hand, so the story goes from here to its end without a table.
  await restartStory(9);
  await client.seen('UiNewGift', 60);
  const { activeBtnArr } = hub.uiManager.get_loaded_ui('UiHallMain')!;
  const hasButtons = () => activeBtnArr.children.some(({ active }) => active);
  expect(hasButtons()).toBe(false);

  hub.uiManager.HideFrm('UiNewGift');
  await until('the end', isOver, 60);
  await until('the activities', hasButtons, 3);
});

test('at the table, the new players’ story continues only when the loading screen has closed', async () => {
  let finishLoading = () => {};
  const table = new Promise<void>((done) => {
    finishLoading = done;
  });
  // Holds back materials only. The story's pictures load as usual, so it is the loading screen
  // that keeps the scene from starting.
  const stop = preloadRequested.on((asset, loads) => {
    if (asset instanceof Material) loads.push(table);
  });
  await restartStory();
  await until('the loading screen', () => isAtTable() && isShown('UiHallLoading'));
  // Scene 101 waits just 0.5 s before its line, so after 14 s only the check for `UiHallLoading`
  // can still be holding it back.
  await time.pass(14_000);

  const { bg, talkRoot } = hub.uiManager.get_loaded_ui('uiHallStoryGuide')!;
  expect([isShown('UiHallLoading'), talkRoot.activeInTree]).toEqual([true, false]);
  // The table never shows through the story, not even for a moment.
  expect([bg.active, bg.opacity]).toEqual([true, 255]);
  stop();
  finishLoading();
  // `showGuide` looks every 0.1 s whether the loading screen has gone, and the scene then waits
  // 0.5 s, so the line is due well within this limit.
  await until('the next line', () => talkRoot.activeInTree, 3);
});
