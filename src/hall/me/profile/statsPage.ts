import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrNull } from '../../../core/tools/replies.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import type { Label } from '../../../engine/widgets/Label.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { danView } from '../../../services/dan/danView.ts';
import type { BestHand } from '../../../table/players/bestHand.ts';
import { showBestHand } from '../../../table/players/handTiles.ts';
import { loadPlayerRecord } from '../../../table/players/playerRecord.ts';
import { answerNote } from '../../../ui/kit/elements/answerNote.ts';
import { group, heading, image, setText, text } from '../../../ui/kit/elements/basic.ts';
import { emptyNote } from '../../../ui/kit/elements/emptyNote.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card, tray } from '../../../ui/kit/elements/surfaces.ts';
import { tabList } from '../../../ui/kit/elements/tabList.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { danCard, showDan } from '../../rooms/dan/danBadge.ts';
import { tileStyleOf } from '../../school/rules/tileRow.ts';
import type { Page } from './Page.ts';
import { listedRules, sortPlayed } from './played.ts';

const captionText = (words: string, x: number) => text(words, { at: [x, 212], fontSize: 22, color: INK.second });
const valueText = (x: number) => text('', { at: [x, 174], size: [200, 44], fit: 'shrink', fontSize: 34, weight: 900 });
const season = (words: string, x: number) =>
  group({ at: [x, -136] }, { words: heading(words, { at: [-108, 70], fontSize: 24 }) });
const seasonName = (x: number) => text('', { at: [x - 108, -114], fontSize: 20, color: INK.second });

export const statsPage = group(
  { hidden: true },
  {
    'games@TabList': tabList({ at: [-330, 0], size: [196, 492], tab: [184, 58] }),
    'played@': card(
      { at: [106, 0], size: [640, 492], hidden: true },
      {
        hands: captionText('总对局', -220),
        'total_count@Label': valueText(-220),
        rate: captionText('胜率', 0),
        'win_rate@Label': valueText(0),
        'best@': group({}, { kind: captionText('最大牌型', 210), 'max_fan@Label': valueText(210) }),
        'cards@': tray(
          { at: [0, 74], size: [608, 96] },
          {
            'handCards@Layout': autoLayout({ layout: { spacingX: 0 } }, {}),
          },
        ),
        'empty@': emptyNote(''),
        'praise@': image('art://cat-praise', { at: [0, -116], size: [210, 210] }),
        'danInfo@': group(
          {},
          {
            cur: season('当前\n段位', -156),
            'seasonCur@': danCard({ at: [-156, -108] }, 130),
            'seasonNameCur@Label': seasonName(-156),
            best: season('最高\n段位', 156),
            'seasonHistory@': danCard({ at: [156, -108] }, 130),
            'seasonNameHistory@Label': seasonName(156),
          },
        ),
      },
    ),
    'lost@AnswerNote': answerNote('还没有玩过', { at: [106, 0] }),
  },
);

/**
 * Position and size of the text shown if there is no best hand. Ranked games have less room for it, because the
 * player's ranks are shown below.
 */
const EMPTY_NOTE = { ranked: { y: 74, scale: 0.62 }, plain: { y: -40, scale: 1.2 } };
const MAX_HAND_WIDTH = 584;
const MAX_HAND_SCALE = 1.2;
/** How long the player's dans (ranks) are kept before they are fetched again, in seconds. */
const MAX_DAN_AGE = 60;
/** The best hands of this game arrive already sorted. */
const SORTED_GAME = 4133;
/** Games in which no best hands are recorded, such as chess and card games. */
const GAMES_WITHOUT_BEST_HANDS = [1001, 4003, 4119, 4124, 4143];

/** Shows the player's statistics for each game. */
export class StatsPage implements Page {
  private readonly parts;
  private uid = 0;
  private rule = 0;

  constructor(readonly node: Node) {
    this.parts = fieldsOf(node, statsPage);
    this.parts.games.chosen.on(({ id }) => this.showRule(id));
    this.parts.lost.retried.on(() => this.renew());
  }

  show(uid: number, mustLoad: boolean): void {
    if (!mustLoad) return;
    this.uid = uid;
    this.rule = 0;
    this.renew();
  }

  renew(): void {
    void this.load(this.uid);
  }

  forget(): void {
    this.parts.played.active = false;
  }

  private async load(uid: number): Promise<void> {
    this.parts.lost.showState('loading', this.parts.played.active);

    const isCurrent = trackLatest(this.node, 'games');
    const reply = successOrNull(await hub.userService.getGameHistorical(uid, listedRules()));
    if (!isCurrent()) return;
    if (!reply) return this.showNote('failed');

    const played = sortPlayed(reply.data);
    const { games } = this.parts;
    games.show(played.map(({ rule_id: id }) => ({ id, name: D.gameRule[id]?.rulename ?? `${id}` })));

    const shownGame = played.find(({ rule_id }) => rule_id === this.rule) ?? played[0];
    if (shownGame) games.choose(shownGame.rule_id);
    else this.showNote('loaded');
  }

  /** Shows that the player hasn't played yet, or that the request has failed. */
  private showNote(state: 'loaded' | 'failed'): void {
    this.parts.played.active = false;
    this.parts.lost.showState(state, 0);
  }

  /** Shows the statistics for a rule set and, if its game is ranked, the player's ranks. */
  private showRule(rule: number): void {
    this.rule = rule;

    const game = D.gameRule[rule]?.gameid ?? 0;
    const isRanked = !!D.VQrankgame[game] && hub.danManager.danOnOff;

    this.clear(isRanked);
    void this.showSeasons(game, isRanked);
    void this.showRecord(rule, game, isRanked);
  }

  /** Shows how many hands the player has played and won, and their best one. */
  private async showRecord(rule: number, game: number, isRanked: boolean): Promise<void> {
    const isCurrent = trackLatest(this.node, 'record');
    const record = await loadPlayerRecord(this.uid, rule);
    if (!isCurrent()) return;
    if (!record) return this.showNote('failed');

    this.parts.total_count.text = `${record.hands}`;
    this.parts.win_rate.text = record.winRate;
    if (record.bestHand) this.showBestHand(record.bestHand, game, isRanked);
    else this.showNoBestHand(record.hands > 0, game);
  }

  /** Empties the page until the statistics have loaded. */
  private clear(isRanked: boolean): void {
    const { played, lost: errorNote, total_count, win_rate, best, cards, praise, empty } = this.parts;
    played.active = true;
    errorNote.showState('loaded', true);

    total_count.text = '';
    win_rate.text = '';
    for (const node of [best, cards, praise, empty]) node.active = false;

    // The player's ranks leave less room for the text that is shown if there is no best hand.
    const { y, scale } = isRanked ? EMPTY_NOTE.ranked : EMPTY_NOTE.plain;
    empty.y = y;
    empty.setScale(scale);
  }

  private showBestHand(bestHand: BestHand, game: number, isRanked: boolean): void {
    const { best, max_fan: handName, cards: tilesCard, handCards: tiles, praise: picture } = this.parts;
    best.active = true;
    handName.text = bestHand.txt || '暂无';
    // In ranked games, the player's ranks take the place of this picture.
    picture.active = !isRanked;

    tilesCard.active = true;
    showBestHand(tiles.node, bestHand, { ...tileStyleOf(game), isLaidOut: game === SORTED_GAME });
    tiles.arrange();

    // Scale the tiles so that they fit into their card.
    const tilesWidth = Math.max(1, transformOf(tiles.node).width);
    tiles.node.setScale(Math.min(MAX_HAND_SCALE, MAX_HAND_WIDTH / tilesWidth));
  }

  /** Shows why there is no best hand: the player hasn't played or won yet, or the game records none. */
  private showNoBestHand(hasPlayed: boolean, game: number): void {
    const { empty } = this.parts;
    const reason = GAMES_WITHOUT_BEST_HANDS.includes(game) ? '这个游戏不统计大牌' : '还没有大牌记录';
    setText(empty, hasPlayed ? reason : '还没有玩过');
    empty.active = true;
  }

  /** Shows the player's ranks in a ranked game, and nothing until they have loaded. */
  private async showSeasons(game: number, isRanked: boolean): Promise<void> {
    const { danInfo, seasonCur, seasonNameCur, seasonHistory, seasonNameHistory } = this.parts;
    // From now on, the response to an earlier call is ignored, even if this one returns early.
    const isCurrent = trackLatest(danInfo);
    danInfo.active = false;
    if (!isRanked) return;

    const grades = await hub.danManager.getMyDanDetail(MAX_DAN_AGE);
    if (!grades || !isCurrent()) return;

    danInfo.active = true;
    const grade = grades.find(({ game_id }) => game_id === game);
    showSeason(seasonCur, seasonNameCur, grade?.cur_season);
    showSeason(seasonHistory, seasonNameHistory, grade?.history_season);
  }
}

interface Season {
  dan_id: number;
  season_id: number;
  score: number;
  sort: number;
}

/** Shows the player's dan (rank) in a season; the lowest one if they haven't played yet. */
function showSeason(card: Node, label: Label, season: Season | undefined): void {
  const lowest: Season = { dan_id: 1, season_id: globalData.curSeason, score: 0, sort: 0 };
  const { dan_id, season_id, score, sort } = season ?? lowest;
  showDan(card, danView(dan_id, score, sort));
  label.text = season_id > 0 ? `SS${season_id}赛季` : '';
}
