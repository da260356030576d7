import { sleep } from '../../src/core/timers/sleep.ts';
import { shuffleArray } from '../../src/core/tools/random.ts';
import type { HallMessage } from '../../src/core/wire/defineMessages.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import {
  type Competitor,
  E_MATCH_STATE_TYPE as Stage,
  E_MATCH_USER_STATE as State,
} from '../../src/core/wire/matchTypes.ts';
import { clock } from '../../src/engine/clock.ts';
import { getRewardIdByRank } from '../../src/services/match/records.ts';
import { Desk, findDesk, games } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { leaveCoinRooms } from '../handlers/coinRooms.ts';
import { leaveForTournament } from '../handlers/friendsVotes.ts';
import { sendMail } from '../handlers/mails.ts';
import { type Player, playerData, seconds } from '../Players.ts';
import { perHall } from '../perHall.ts';
import { randomBelow, randomItem } from '../random.ts';
import { rewardOf } from '../rewards.ts';
import type { Tournament } from '../tables/tournaments.ts';
import { feesOf } from './enrolled.ts';

interface Contestant extends Competitor {
  /** The player's score at their last table in the tournament. */
  cur_score: number;
  win_count: number;
  lose_count: number;
  /** The round that the player is in, or was in last. */
  turn: number;
  /** Id of the player's table; 0 while they wait for the tournament's next round. */
  desk_id: number;
}

interface Match {
  id: number;
  tournament: Tournament;
  stage: number;
  /** The current round, counted from 1. */
  turn: number;
  /** When the round began, in seconds. */
  turnStart: number;
  /** The tournament's players, sorted by rank. */
  users: Contestant[];
}

interface Result {
  match_name: string;
  create_time: number;
  rank: number;
}

/** The delays between the parts of a tournament, in milliseconds. */
export const matchDelays = {
  /** How long after the start of a tournament its first round begins. */
  start: 8000,
  /**
   * From the start of a round until the players sit down at their tables. Before that, clients still show how the
   * previous round ended.
   */
  seating: 3000,
  /** Added to `seating` if the players of the round spin a prize wheel because they have won the previous one. */
  wheel: 9000,
  /** The longest time that a table takes if its hand isn't really played, unless it has to outlast the real players. */
  desk: 150_000,
  /**
   * How long players can read the scores of their table. Then clients show that the player waits for the end of the
   * round or, in the final, that the tournament has ended.
   */
  scores: 3000,
  /** Added to `scores` before a round ends, so that players can read what clients show after the scores. */
  result: 4000,
  /** From the end of a round to the start of the next one. */
  next: 1000,
};

/** The score with which every player starts a tournament. */
const START_SCORE = 1000;
/**
 * The most that a player can win or lose at a table whose hand isn't really played. Scores in real hands are about as
 * high; if these were higher, nobody could catch up.
 */
const MAX_RANDOM_SCORE = 10;

export const matchesOf = perHall((): Match[] => []);

const isEliminated = ({ state }: Contestant) => state === State.USER_STATE_KICK_OUT;

/** Returns how many tables are still playing. All tables are full, except perhaps one. */
export function countPlayingTables({ users, tournament }: Match): number {
  const playing = users.filter(({ state }) => state === State.USER_STATE_PLAYING);
  return Math.ceil(playing.length / tournament.entry.player_max);
}

/** The tournament that the player is in, and their standing in it. */
export function findContestant(hall: HallServer, { user_id }: Player) {
  for (const match of matchesOf(hall)) {
    const user = match.users.find((contestant) => contestant.app_user_id === user_id && !isEliminated(contestant));
    if (user) return { match, user };
  }
  return undefined;
}

export const currentTournament = (hall: HallServer, player: Player) => findContestant(hall, player)?.match.tournament;

function sendToPlayers<Message extends HallMessage>(
  hall: HallServer,
  users: Contestant[],
  message: Message,
  content: Message['content'],
): void {
  for (const { app_user_id } of users) hall.push(app_user_id, message, content);
}

/** Stores where the player is, so that their next login leads back to the tournament. */
function storePlace(hall: HallServer, { tournament }: Match, user: Contestant, desk_id: number): void {
  const { match_entry_id, game_id } = tournament.entry;
  user.desk_id = desk_id;
  hall.setPlace(user.app_user_id, { match_entry_id, game_id, desk_id });
}

/** Begins a tournament with these players and bots. They leave all other rooms, and the first round follows shortly. */
export function beginMatch(hall: HallServer, tournament: Tournament, uids: number[]): void {
  const users = uids.map((uid, index) => ({
    score: START_SCORE,
    cur_score: 0,
    win_count: 0,
    lose_count: 0,
    turn: 1,
    desk_id: 0,
    app_user_id: uid,
    rank: index + 1,
    state: State.USER_STATE_WAIT_START,
  }));

  const id = matchesOf(hall).length + 1;
  const stage = Stage.MATCH_STATE_WAIT_START;
  const match = { id, tournament, stage, turn: 0, turnStart: 0, users };
  matchesOf(hall).push(match);

  for (const uid of uids) {
    const player = hall.players.find(uid);
    if (!player) continue;
    leaveCoinRooms(hall, player);
    leaveForTournament(hall, player);
  }

  for (const user of users) storePlace(hall, match, user, 0);
  sendToPlayers(hall, users, Hall.tournamentStarted, { template_id: tournament.entry.match_temp_id, match_id: id });
  void playMatch(hall, match);
}

/** Plays round after round, until nobody advances any more. */
async function playMatch(hall: HallServer, match: Match): Promise<void> {
  await sleep(matchDelays.start);
  while (match.stage !== Stage.MATCH_STATE_WAIT_END) {
    await playTurn(hall, match);
    await sleep(matchDelays.next);
  }
}

/** Returns the players of the current round, sorted by rank. */
const playersInTurn = ({ users, turn }: Match) => users.filter((user) => user.turn === turn);

/** Plays the next round with the players who have advanced to it. */
async function playTurn(hall: HallServer, match: Match): Promise<void> {
  match.turn++;
  match.turnStart = seconds();
  match.stage = Stage.MATCH_STATE_TURN_RUN;

  const players = playersInTurn(match);
  for (const user of players) user.state = State.USER_STATE_WAIT_COMBINE;
  sendToPlayers(hall, players, Hall.tournamentRoundStarted, { match_id: match.id, cur_turn: match.turn });
  await sleep(matchDelays.seating);

  // In some tournaments, the players who have advanced spin a prize wheel first.
  const { wheel, entry } = match.tournament;
  if (wheel && match.turn > 1) {
    giveWheelPrizes(hall, players, wheel);
    await sleep(matchDelays.wheel);
  }

  const tables = divideAmongTables(players, entry.player_max);
  for (const user of players) user.state = State.USER_STATE_PLAYING;
  const playedTables = tables.filter((users) => isReallyPlayed(hall, match, users));
  const otherTables = tables.filter((users) => !playedTables.includes(users));

  const playedHands = Promise.all(playedTables.map((users) => playDesk(hall, match, users)));
  await Promise.all([
    playedHands.then(() => sleep(matchDelays.scores + matchDelays.result)),
    // However long the game takes, every second table outlasts the real players, so that they see for whom they wait.
    ...otherTables.map((users, index) => simulateHand(hall, match, users, playedHands, index % 2 === 0)),
  ]);
  endTurn(hall, match, tables);
}

function divideAmongTables(players: readonly Contestant[], tableSize: number): Contestant[][] {
  const tables: Contestant[][] = [];
  for (let first = 0; first < players.length; first += tableSize) {
    const users = players.slice(first, first + tableSize);
    // The best player sits last, because the table shows later seats ahead if scores are equal. Chess tables show no ranks
    // then, so chance decides who has the first move.
    tables.push(tableSize === 2 ? shuffleArray(users) : users.reverse());
  }
  return tables;
}

/** False for tables without real players, and for games that the local hall doesn't have. */
const isReallyPlayed = (hall: HallServer, { tournament }: Match, users: Contestant[]): boolean =>
  !!games[tournament.entry.game_id] && users.some(({ app_user_id }) => hall.players.find(app_user_id));

/**
 * Gives a table random scores after the time that a hand takes. Once the real players have finished, it ends within the
 * time in which they read their results, so that they see how many tables are still playing, but don't wait for them.
 */
async function simulateHand(
  hall: HallServer,
  match: Match,
  users: Contestant[],
  playedHands: Promise<unknown>,
  outlastsPlayers: boolean,
): Promise<void> {
  const { desk, scores, result } = matchDelays;
  const timeLimit = playedHands.then(() => sleep(scores + result * (0.3 + 0.4 * Math.random())));
  const handTime = sleep(desk * (0.2 + 0.8 * Math.random()));
  await (outlastsPlayers ? timeLimit : Promise.race([handTime, timeLimit]));
  settle(hall, match, users, randomScores(users.length));
}

/** Plays a hand at a real desk. Resolves when its scores have been added. */
function playDesk(hall: HallServer, match: Match, users: Contestant[]): Promise<void> {
  const { match_entry_id, game_id: gameId, rule } = match.tournament.entry;
  return new Promise((resolve) => {
    const desk: Desk = new Desk(hall, {
      gameId,
      rule: rule.split(',').map(Number),
      players: users.map(({ app_user_id }) => app_user_id),
      place: { match_entry_id },
      balance: (seat) => users[seat]!.score,
      announce: () => desk.broadcast(Hall.tournamentDeskFound, { desk_id: desk.id }),
      settle: (scores) => {
        settle(hall, match, users, scores);
        resolve();
        return scores;
      },
    });

    for (const user of users) user.desk_id = desk.id;
    desk.beginHand();
  });
}

/** Returns scores for a table whose hand isn't really played. Usually, only bots sit there, so nobody sees this. */
function randomScores(playerCount: number): number[] {
  // Tables with two players play chess, where a win is worth one point. Nobody draws there: with fewer points from the
  // earlier rounds, a bot that wins the final would still rank behind the loser.
  if (playerCount === 2) return randomBelow(2) ? [1, -1] : [-1, 1];

  // Everybody pays one other player, so that the points at a table add up to zero, as in a real hand.
  const payments = Array.from({ length: playerCount }, () => randomBelow(MAX_RANDOM_SCORE + 1));
  return payments.map((paid, seat) => payments.at(seat - 1)! - paid);
}

/** Adds a table's scores, which are given by seat. */
function settle(hall: HallServer, match: Match, users: Contestant[], scores: readonly number[]): void {
  for (const [seat, user] of users.entries()) {
    const score = scores[seat]!;
    user.cur_score = score;
    user.score += score;
    // At some tables, several players can win.
    if (score > 0) user.win_count++;
    if (score < 0) user.lose_count++;
    user.state = State.USER_STATE_WAIT_NEXT_TURN;
    storePlace(hall, match, user, 0);
  }

  updateRanks(match.users);
  sendToPlayers(hall, users, Hall.tournamentDeskSettled, { match_id: match.id, app_user_list: users });

  // The notice about the end of the final covers the scores, so the players can read them first.
  const isLastTurn = match.turn === match.tournament.turns.length;
  if (isLastTurn) clock.after(matchDelays.scores, () => announceEnd(hall, match, users));
}

/** Tells the players of the final that the tournament has ended and that their ranks follow. */
const announceEnd = (hall: HallServer, { id: match_id }: Match, users: Contestant[]): void =>
  sendToPlayers(hall, users, Hall.tournamentFinalDeskEnded, { match_id });

/** Sorts the players and updates their ranks. Those who got further are ahead; otherwise, the score decides. */
function updateRanks(users: Contestant[]): void {
  users.sort((contestant, other) => other.turn - contestant.turn || other.score - contestant.score);
  for (const [index, user] of users.entries()) user.rank = index + 1;
}

/** The standings, including the current results of hands that are still being played. */
export function standingsIn(hall: HallServer, match: Match): Contestant[] {
  const users = match.users.map((user) => {
    const paid = findDesk(hall, user.desk_id)?.unsettledAmount(user.app_user_id) ?? 0;
    return { ...user, score: user.score + paid };
  });
  updateRanks(users);
  return users;
}

/**
 * Returns the players who advance to the next round: the best ones of each table, then the best of the others until all
 * places are taken. `players` are sorted by rank.
 */
function findPromoted({ turn, tournament }: Match, players: Contestant[], tables: Contestant[][]): Contestant[] {
  const { desk_promote_num, promote_num = 0 } = tournament.turns[turn - 1]!;
  const bestOfTables = tables.flatMap((users) => {
    return players.filter((user) => users.includes(user)).slice(0, desk_promote_num);
  });

  const others = players.filter((user) => !bestOfTables.includes(user));
  const placesLeft = Math.max(0, promote_num - bestOfTables.length);
  return [...bestOfTables, ...others.slice(0, placesLeft)];
}

/** Ends a round: the players who advance wait for the next one, and the others get their result. */
function endTurn(hall: HallServer, match: Match, tables: Contestant[][]): void {
  const { id: match_id, turn } = match;
  const players = playersInTurn(match);
  const promoted = findPromoted(match, players, tables);

  const isOver = !promoted.length;
  match.stage = isOver ? Stage.MATCH_STATE_WAIT_END : Stage.MATCH_STATE_WAIT_NEXT_TURN;
  for (const user of promoted) {
    user.turn = turn + 1;
    user.state = State.USER_STATE_PROMOTED;
  }
  updateRanks(match.users);
  sendToPlayers(hall, players, Hall.tournamentRoundEnded, { match_id, cur_turn: turn });

  const eliminated = players.filter((user) => !promoted.includes(user));
  for (const user of eliminated) finishContestant(hall, match, user);
  if (isOver) sendToPlayers(hall, players, Hall.tournamentEnded, { match_id });
}

/** Each player wins one of the prizes on the wheel. */
function giveWheelPrizes(hall: HallServer, users: Contestant[], turn_table_reward_id: number): void {
  const prizes = rewardOf(turn_table_reward_id);
  for (const { app_user_id } of users) {
    const player = hall.players.find(app_user_id);
    if (!player) continue;
    const reward_id = randomItem(prizes).prop_id;
    hall.push(app_user_id, Hall.tournamentWheelSpun, { turn_table_reward_id, reward_id });
    sendMail(hall, player, {
      title: '幸运转盘奖励',
      info: '恭喜您晋级下一轮，这是您在幸运转盘上赢得的奖励。',
      prop_info: rewardOf(reward_id),
    });
  }
}

/** Reports the player's final rank and gives them their reward. */
function finishContestant(hall: HallServer, match: Match, user: Contestant): void {
  const { entry } = match.tournament;
  const { match_entry_id, match_temp_id: template_id, match_name } = entry;
  const { rank, app_user_id } = user;
  user.state = State.USER_STATE_KICK_OUT;

  const player = hall.players.find(app_user_id);
  if (!player) return;

  const reward_id = getRewardIdByRank(rank, { match_entry_conf: entry });
  delete feesOf(player)[match_entry_id];

  if (reward_id) {
    const info = `恭喜您在${match_name}中获得第${rank}名，奖励请查收。`;
    sendMail(hall, player, { title: '比赛奖励', info, prop_info: rewardOf(reward_id) });
  }

  hall.emitPlayerEvent('competed', player);
  resultsOf(player).unshift({ match_name, create_time: seconds(), rank });
  hall.setPlace(app_user_id, {});
  hall.push(app_user_id, Hall.tournamentResultReceived, {
    match_id: match.id,
    template_id,
    reward_id,
    app_user_list: match.users,
  });
}

export const resultsOf = (player: Player) => playerData<Result[]>(player, 'matchResults', () => []);
