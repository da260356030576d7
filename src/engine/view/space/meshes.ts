import { BoxGeometry, type BufferGeometry, PlaneGeometry } from 'three';
import { log } from '../../log.ts';
import { tileBody } from './tileBody.ts';

/** A solid in up to two parts, each with a material of its own. */
export interface Mesh {
  face: BufferGeometry;
  back?: BufferGeometry;
}

const makers = new Map<string, () => Mesh>();
const made = new Map<string, Mesh>();

export function registerMesh(name: string, make: () => Mesh): void {
  makers.set(name, make);
}

export function meshOf(name: string): Mesh {
  const known = made.get(name);
  if (known) return known;
  const make = makers.get(name);
  if (!make) log.warn('no mesh is called', name);
  const mesh = make?.() ?? { face: new BoxGeometry(1, 1, 1) };
  made.set(name, mesh);
  return mesh;
}

registerMesh('box', () => ({ face: new BoxGeometry(1, 1, 1) }));
/** Lies on the ground, its upper edge towards -z. */
registerMesh('ground', () => ({ face: new PlaneGeometry(1, 1).rotateX(-Math.PI / 2) }));
/** A mahjong tile of ivory and jade: close to the eye, and smaller on the table. */
registerMesh('tile', () => tileBody(4));
registerMesh('tile-small', () => tileBody(2));
