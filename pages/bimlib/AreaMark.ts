import { type Box3, BoxGeometry, Mesh, MeshBasicMaterial, type Scene } from 'three';

/** A room or space that can be seen through everything around it. */
export class AreaMark {
  private body = new Mesh(
    new BoxGeometry(),
    new MeshBasicMaterial({ color: '#1f6feb', transparent: true, opacity: 0.4 }),
  );

  constructor(private scene: Scene) {}

  get isShown(): boolean {
    return this.body.parent !== null;
  }

  show(box: Box3): void {
    box.getSize(this.body.scale);
    box.getCenter(this.body.position);
    this.scene.add(this.body);
  }

  hide(): void {
    this.body.removeFromParent();
  }
}
