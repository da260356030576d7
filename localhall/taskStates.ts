import { own, type Player } from './Players.ts';

interface Tasks {
  claimed: number[];
  progress: Record<number, number>;
}

const FIRST = { 101: 1, 102: 2, 103: 1, 105: 12000, 201: 1, 202: 6, 301: 17, 302: 17, 303: 17 };

export const tasksOf = (player: Player) => own<Tasks>(player, 'tasks', () => ({ claimed: [], progress: { ...FIRST } }));

export function stateOf(player: Player, { id, Parameter1 }: { id: number; Parameter1: number }) {
  const { claimed, progress } = tasksOf(player);
  const reached = Math.min(progress[id] ?? 0, Parameter1);
  return { id, progress: reached, status: claimed.includes(id) ? 2 : Number(reached >= Parameter1) };
}
