/*
 * Plays short games, mostly on boards set up by hand, and checks how ChessGame ends them, which
 * moves it refuses and what chooseMove picks. Squares are written as column, then row: 49 is
 * column 4, row 9. The helper that plays a list of moves asks `refusalOf` first, because
 * `ChessGame.play` carries out a move without checking it.
 */
import { expect, test } from 'vitest';
import { END_CODES } from '../../src/chess/messages.ts';
import { parseMove, parsePosition } from '../../src/chess/notation.ts';
import { BLACK, pointAt, RED } from '../../src/chess/position.ts';
import { ChessGame, MAX_MOVES, MAX_QUIET_MOVES } from './ChessGame.ts';
import { chooseMove } from './ComputerPlayer.ts';

/** A game with both kings and these pieces. */
const gameOf = (color: number, pieces: string) => new ChessGame(parsePosition(`K30 k49 ${pieces}`), color);
const play = (game: ChessGame, moves: string) => {
  for (const text of moves.split(' ')) {
    // The text is compared too, so that a failure shows which move was refused.
    expect([text, game.refusalOf(parseMove(text))]).toEqual([text, null]);
    game.play(parseMove(text));
  }
};

// In the second case, the rooks guard row 8 and column 5, and at 39 the king would face the red
// one: black isn't in check but can't move.
test.each([
  ['a player who is checkmated loses the game', RED, 'R08 R17', '17-19', { type: END_CODES.mate, winner: RED }],
  [
    'a player without any possible move loses the game',
    RED,
    'R08 R60',
    '60-50',
    { type: END_CODES.noMove, winner: RED },
  ],
  [
    'the game is drawn if no attacking pieces are left',
    BLACK,
    'E20 P48 a39',
    '49-48',
    { type: END_CODES.noAttackers, winner: null },
  ],
])('a chess game ends as soon as it is decided: %s', (_, color, pieces, moves, outcome) => {
  const game = gameOf(color, pieces);
  play(game, moves);
  expect(game.outcome).toEqual(outcome);
});

test('the fifth occurrence of a position ends the game in a draw, and taking moves back continues it', () => {
  const game = new ChessGame();
  const round = '10-22 19-27 22-10 27-19';

  for (let at = 0; at < 3; at++) play(game, round);
  // The opening itself is the first occurrence, so three rounds make four.
  expect(game.repetitions).toBe(4);
  play(game, round);
  expect(game.outcome).toEqual({ type: END_CODES.repeated, winner: null });

  const back = game.takeBack(2);
  expect(back.map(({ from }) => from)).toEqual([pointAt(2, 7), pointAt(2, 2)]);
  expect(game).toMatchObject({ outcome: null, color: RED });
});

test('refuses perpetual check, and moves that leave the king in check', () => {
  const game = gameOf(RED, 'R08 r81');
  play(game, '08-09');
  expect(game.refusalOf(parseMove('81-80'))).toBe('inCheck');
  expect(game.refusalOf(parseMove('81-70'))).toBe('wrong');
  play(game, '49-48 09-08 48-49');
  for (let at = 0; at < 2; at++) play(game, '08-09 49-48 09-08 48-49');
  // The position after 08-09 has occurred three times, and red has given check with every move
  // since. This would be the fourth time.
  expect(game.refusalOf(parseMove('08-09'))).toBe('perpetual');
  expect(game.refusalOf(parseMove('08-07'))).toBe(null);
});

test('long games without a result are drawn', () => {
  const game = new ChessGame();
  // Plays moves without captures that lead to new positions, so that the game isn't drawn by repetition.
  const playQuietly = (count: number) => {
    while (game.played.length < count && !game.outcome) {
      const quiet = game.choices.filter(({ to }) => !game.position[to]);
      const freshMove = quiet.find((move) => {
        game.play(move);
        const isFresh = !game.outcome && game.repetitions === 1;
        game.takeBack(1);
        return isFresh;
      });
      // Each trial of move 128 ends the game, so none is fresh and the first quiet move is played.
      game.play(freshMove ?? quiet[0]!);
    }
  };

  playQuietly(MAX_QUIET_MOVES + 1);
  expect([game.outcome?.type, game.quietMoves]).toEqual([END_CODES.noCapture, MAX_QUIET_MOVES]);

  const longGame = new ChessGame();
  // The nonzero `taken` keeps `quietMoves` at 400 - 1 - 398 = 1, and an empty `before` never
  // equals a real board, so neither of these draws comes first.
  const before = { from: 0, to: 0, piece: 0, taken: 17, before: [], isCheck: false };

  longGame.played.push(...Array.from({ length: MAX_MOVES - 1 }, () => before));
  play(longGame, '10-22');
  expect(longGame.outcome).toEqual({ type: END_CODES.tooLong, winner: null });
});

test('a bot captures undefended pieces and finds a mate', () => {
  const free = gameOf(RED, 'R00 n05');
  expect(chooseMove(free.position, RED, free.choices)).toEqual(parseMove('00-05'));
  const mate = gameOf(RED, 'R08 R17 p14');
  mate.play(chooseMove(mate.position, RED, mate.choices));
  expect(mate.outcome?.type).toBe(END_CODES.mate);
});

test('a bot wins with the rule that kings must not face each other', () => {
  // With the rook at 58, the black king could only step into the column of the red one, which isn't allowed.
  const game = gameOf(RED, 'R08');
  game.play(chooseMove(game.position, RED, game.choices, () => 0.99));
  expect(game.outcome?.winner).toBe(RED);
});

test('a bot doesn’t capture a piece if it could then be mated', () => {
  const game = gameOf(RED, 'R83 r15 r21 n86');
  // Taking the knight at 86 allows 15-10, mate along row 0 while the rook at 21 guards row 1. The
  // search sees this because a player in check at depth 0 may try any move. 83-43 gives check
  // first.
  expect(chooseMove(game.position, RED, game.choices)).toEqual(parseMove('83-43'));
});

test('a bot only chooses at random among moves that are about equally good', () => {
  // A second cannon behind the first one wins the advisor, because the king can't take back.
  const game = gameOf(RED, 'C44 p46 a48 C12');
  // 0.99 picks the last of the good moves, so a weaker one listed there would show up.
  expect(chooseMove(game.position, RED, game.choices, () => 0.99)).toEqual(parseMove('12-42'));
});

test('two bots finish a game', () => {
  const game = new ChessGame();
  let seed = 7;
  const chance = () => {
    // The product stays below 2^53 and is therefore exact; the fixed seed makes the game
    // repeatable.
    seed = (seed * 48271) % 2147483647;
    return seed / 2147483647;
  };

  while (!game.outcome) game.play(chooseMove(game.position, game.color, game.choices, chance));
  expect(game.outcome.winner).not.toBe(null);
});
