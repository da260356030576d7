import {
  BoxGeometry,
  type BufferGeometry,
  ExtrudeGeometry,
  Float32BufferAttribute,
  Path,
  PlaneGeometry,
  Shape,
  Vector2,
} from 'three';
import { log } from '../../log.ts';
import { type Outline, type Solid, solidOf } from '../../space/solids.ts';
import { tileBody } from './tileBody.ts';

const meshMakers = new Map<string, () => BufferGeometry>();
const meshCache = new Map<string, BufferGeometry>();

/**
 * Registers a mesh. Its group 0 gets the face material and group 1 the back material; without groups, all of it gets
 * the face material.
 */
function registerMesh(name: string, make: () => BufferGeometry): void {
  meshMakers.set(name, make);
}

/** Returns the mesh of that name. For an unknown name, returns a box and logs a warning. */
export function meshOf(name: string): BufferGeometry {
  const cachedMesh = meshCache.get(name);
  if (cachedMesh) return cachedMesh;

  const mesh = createMesh(name);
  if (!mesh.groups.length) mesh.addGroup(0, Number.POSITIVE_INFINITY, 0);

  // The color of a surface is multiplied with the vertex colors, so a mesh without any gets white ones.
  if (!mesh.hasAttribute('color')) {
    const vertexCount = mesh.getAttribute('position').count;
    mesh.setAttribute('color', new Float32BufferAttribute(new Float32Array(vertexCount * 3).fill(1), 3));
  }

  meshCache.set(name, mesh);

  return mesh;
}

function createMesh(name: string): BufferGeometry {
  const solid = solidOf(name);
  if (solid) return extrudeSolid(solid);

  const make = meshMakers.get(name);
  if (make) return make();

  log.warn('no mesh is called', name);
  return createBox();
}

/** Creates a cube with sides of length 1, which has the same material on all of them. */
function createBox(): BufferGeometry {
  const geometry = new BoxGeometry(1, 1, 1);
  geometry.clearGroups();
  return geometry;
}

/** Creates the mesh of a registered shape. */
function extrudeSolid({ outline, hole, height, bevel }: Solid): BufferGeometry {
  const points = (edge: Outline) => edge.map(({ x, y }) => new Vector2(x, y));
  const shape = new Shape(points(outline));
  if (hole) shape.holes.push(new Path(points(hole)));

  const geometry = new ExtrudeGeometry(shape, {
    depth: height,
    bevelThickness: bevel,
    bevelSize: bevel,
    bevelSegments: 5,
  });
  geometry.clearGroups();

  // The library extrudes towards +z. The shape has to lie on the ground, with its height towards +y.
  return geometry.rotateX(-Math.PI / 2);
}

registerMesh('box', createBox);
/** A square that lies on the ground, with the upper edge of its picture towards -z. */
registerMesh('ground', () => new PlaneGeometry(1, 1).rotateX(-Math.PI / 2));
/** A square that lies on the face of a tile, the same way up. */
registerMesh('tile-mark', () => new PlaneGeometry(1, 1).rotateX(Math.PI / 2).rotateZ(Math.PI / 2));
/**
 * A mahjong tile with an ivory face and a jade back. `tile` is for close views, the simpler `tile-small` for tiles on
 * the table.
 */
registerMesh('tile', () => tileBody(4));
registerMesh('tile-small', () => tileBody(2));
/** An outline around a selected tile. */
registerMesh('tile-outline', () => tileBody(2, 0.016));
