import { globalData } from '../../../core/state/GlobalData.ts';
import type { HandScores } from '../../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { hub } from '../../../hub.ts';
import { handOf } from '../../../table/board/Board.ts';
import { createDeskPlayers, loadPlayerInfo } from '../../../table/client/seating.ts';
import { Opt_Enum_MJ } from '../../../table/protocol/codes.ts';
import { openForm, showAndSetUp } from '../../../ui/forms/showForm.ts';
import { plain } from '../messages.ts';
import { dealtTiles, HANDS, KONG_SIZE, KONG_TILE, WINNING_TILE } from './deal.ts';
import type { GuideDialog } from './GuideDialog.ts';
import type { LessonClient } from './LessonClient.ts';

const { OPT_AGANG, OPT_HU } = Opt_Enum_MJ;
/** Ids of the two opponents. They are no real players, even if an account has one of these ids. */
const OPPONENT_IDS = [207_736, 207_737];
const OPPONENT_NAME = '人工智能';
const [OWN_SEAT, BANKER] = [0, 0];
/** What each opponent pays, for the kong and for the win. */
const [KONG_PAYMENT, WIN_PAYMENT] = [600, 4800];

const ownTile = (paiVal: number) => ({ paiVal, paiflg: 0, paiOwner: OWN_SEAT });
const ownOperation = (paiArr: { paiVal: number; paiflg: number }[]) => ({
  pSite: OWN_SEAT,
  paiNum: paiArr.length,
  paiArr,
});

const kongTiles = Array.from({ length: KONG_SIZE }, () => ownTile(KONG_TILE));
/** The tiles drawn after the kong. */
const replacementTiles = [ownTile(WINNING_TILE), ownTile(WINNING_TILE)];

type Act = (client: LessonClient, guide: GuideDialog) => unknown;

/** The steps of the lesson: two button presses and a giant win; everything else happens automatically. */
const LESSON_STEPS: Act[] = [
  sitDown,
  (client) => client.showStep(plain.OPT_FA_PAI, { zhuangSite: BANKER, touzArr: [2, 4], paiArr: dealtTiles }),

  waitForKongButton,
  (client) => pay(client, KONG_PAYMENT),
  (client) => client.showStep(plain.OPT_AGANG, { ...ownOperation(kongTiles), flgReconn: 0 }),
  (client) => client.showStep(plain.OPT_FAPAI_BUHUA, { ...ownOperation(replacementTiles), showAni: 0 }),
  (client) => client.gameDesk.wait(0.5),

  waitForWinButton,
  (client) => client.showStep(plain.OPT_HU, { ...ownOperation([ownTile(WINNING_TILE)]), flgReconn: 0 }),
  announcePattern,
  (client) => pay(client, WIN_PAYMENT),
  (client) => client.showStep(plain.OPT_DAOPAI, { playerNum: HANDS.length, players: HANDS.map(toOpenHand) }),
  showLessonEnd,
];

export async function playLesson(client: LessonClient): Promise<void> {
  const guide = await openForm('GuideDialog');
  if (!guide) {
    void hub.scenceManager.enter_hall(() => hub.UiToast.showToast('教学暂时无法开始'));
    return;
  }

  for (const runStep of LESSON_STEPS) {
    await runStep(client, guide);
    // The player has left the table.
    if (!client.gameDesk.isValid) return;
    client.gameDesk.deskLeftNum.stopTimer();
  }

  guide.hide();
}

/** Seats the player and two opponents at the table. */
async function sitDown(client: LessonClient): Promise<void> {
  const players = createDeskPlayers([globalData.myUid, ...OPPONENT_IDS].map((uid) => ({ uid })));
  globalData.storeSeats(players);

  // Only the player's own name is then replaced by the real one.
  for (const player of players) player.nick = OPPONENT_NAME;
  await loadPlayerInfo(players[OWN_SEAT]!);

  client.data.init(players.length);
  client.gameDesk.on_init();

  // Loaded before the deal, because the deal marks the banker in this window.
  await openForm('UiGameUser');
}

/** Offers the kong, points at its button, and puts a frame around its tiles. */
async function waitForKongButton(client: LessonClient, guide: GuideDialog): Promise<void> {
  const kongAnswer = client.offerOnly({ operCode: OPT_AGANG, paiArr: kongTiles });
  const tiles = handOf(client.board.seats[OWN_SEAT]!).filter(({ value }) => value === KONG_TILE);
  guide.showKuang([tiles], client.gameDesk);
  guide.showStep('guide_1', 'gang');

  await kongAnswer;
  guide.hideGuideSetp();
}

async function waitForWinButton(client: LessonClient, guide: GuideDialog): Promise<void> {
  const winAnswer = client.offerOnly({ operCode: OPT_HU, paiArr: [ownTile(WINNING_TILE)] });
  guide.showStep('guide_2', 'hu');

  await winAnswer;
  guide.hideGuideSetp();
}

async function announcePattern(): Promise<void> {
  const form = await openForm('uiGuideAni');
  await form?.showHuType({ extradata: '明六归' });
  form?.hide();
}

function showLessonEnd(): void {
  globalData.endHand();
  showAndSetUp('uiguideDiss', () => {
    // Requests the reward for the lesson, which is then shown above this window.
    void hub.userService.getLXNewHandReward();
  });
}

/** Shows a payment without changing anybody's coins, as this is only a lesson. */
async function pay(client: LessonClient, amount: number): Promise<void> {
  const players = globalData.deskPlayers.map(({ uid: user_id, site, score }) => {
    const real_score = site === OWN_SEAT ? amount * OPPONENT_IDS.length : -amount;
    return { user_id, real_score, cur_score: score - real_score };
  });
  await client.showStep(Hall.coinsPaid.id, { desk_id: 0, is_over: 1, extradata: ',,', players } satisfies HandScores);
}

function toOpenHand(tiles: number[], pSite: number) {
  const paiArr = tiles.map((paiVal) => ({ paiVal, paiflg: 0 }));
  const lpaiVal = pSite === OWN_SEAT ? WINNING_TILE : 0;
  return { pSite, handNum: tiles.length, paiArr, lpaiVal, lpaiflg: 0, angNum: 0, angArr: [] };
}
