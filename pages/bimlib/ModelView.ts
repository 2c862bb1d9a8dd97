/*
 * Shows a scene in 3D and ties together touch, the app's commands and what is drawn. A tap becomes
 * a ray, the ray a hit, and the hit either a point to measure or an element to pick. A pick and a
 * marked area exclude each other: starting one ends the other, and both use the one card, which
 * measuring uses as well. Each frame the stage draws comes back through update, which puts marks
 * and lines in their new places.
 */
import type { AttributeSelection, ElementPick, MarkerInfo, MenuData } from '@/viewer/bridge/BridgeMessage';
import type { FilterCondition, SceneCondition } from '@/viewer/bridge/viewerCommands';
import type { Scene } from '../../server/models/scene';
import { make } from '../shared/dom';
import { followThumb } from '../shared/followThumb';
import { AreaMark } from './AreaMark';
import { globals, tellApp } from './appBridge';
import { Card } from './Card';
import { Dots } from './Dots';
import { Elements, type SceneElement, toBox } from './Elements';
import { describeHidden, HiddenNote } from './HiddenNote';
import { Marks, type Point } from './Marks';
import { Measure } from './Measure';
import type { FilterAction, SceneView } from './SceneView';
import { Stage, type View } from './Stage';
import { addZoomButtons, Toolbar } from './Toolbar';

type Area = Scene['floors'][number]['rooms'][number];
/** A room or space as the app's tree tells of it. */
type AreaTarget = { id?: string; item?: { id: string }; locateType?: 'room' | 'space' };

/**
 * Only the first key found is compared: a condition with both levelName and categoryId is decided
 * by levelName alone. The floor's name is passed in, as the caller looks it up by the element's
 * floorId.
 */
const meets = (element: SceneElement, floorName: string | undefined) => (condition: FilterCondition) => {
  if ('levelName' in condition) return condition.levelName === floorName;
  if ('categoryId' in condition) return condition.categoryId === element.category;
  if ('specialty' in condition) return condition.specialty === element.specialty;
  return condition.systemType === element.systemType;
};

/** A finger that means a pipe or an outer corner lands beside it as often as on it. */
const REACH = 8;
/**
 * Zero comes first, so hitNear tries the exact spot before the eight around it.
 */
const BESIDE = [0, -REACH, REACH];

const openMenu = (data: MenuData) => tellApp('onMenuClick', JSON.stringify(data));

/** A building to walk around in, with its elements to pick. */
export class ModelView implements SceneView {
  private stage: Stage;
  private elements: Elements;
  private marks: Marks;
  private dots: Dots;
  private measure: Measure;
  private card: Card;
  private toolbar: Toolbar;
  /**
   * Keeps markerInfo from the moment of the pick. getSelectedComponent sends this one, so turning
   * the model afterwards does not change the view that is reported.
   */
  private picked?: { element: SceneElement; markerInfo: MarkerInfo };
  private removePin?: () => void;
  private areaMark: AreaMark;
  private hiddenNote: HiddenNote;
  /** An element is shown when it passes both: the files and the parts of a joined model are chosen apart. */
  private filters: Record<'files' | 'parts', (element: SceneElement) => boolean> = {
    files: () => true,
    parts: () => true,
  };

  constructor(
    private root: HTMLElement,
    private scene: Scene,
  ) {
    // The callback uses marks and measure, which are made only further down. That works because
    // the stage calls it from an animation frame, when this constructor has long finished.
    this.stage = new Stage(root, () => this.update());
    this.elements = new Elements(scene.elements);
    this.stage.scene.add(this.elements);
    this.areaMark = new AreaMark(this.stage.scene);
    this.marks = new Marks(root, this.stage.project);
    this.dots = new Dots(this.marks, id => this.elements.isShown(id));
    this.measure = new Measure(
      root,
      this.marks,
      this.stage.project,
      point => this.elements.isInSight(point, this.stage.getView().eye),
      () => tellApp('showMeasureGuideView', 2),
    );
    addZoomButtons(root, factor => this.stage.zoom(factor));
    this.card = new Card(root);
    this.toolbar = this.makeToolbar();
    this.hiddenNote = new HiddenNote(root, () => openMenu({ action: 'ShowAll' }));
    followThumb(this.stage.area, {
      onTap: this.tap,
      onDoubleTap: this.approach,
      onZoom: factor => this.stage.zoom(factor, true),
      // Two points can be measured as fast as the thumb allows.
      isSingle: () => this.measure.isActive,
    });
    // Comes after the elements are made, whose bounds it needs. With isFirst the stage looks from
    // above, jumps there without a flight and sets how far out the viewer can go.
    this.stage.show(this.elements.bounds(), { isFirst: true });
  }

  private makeToolbar(): Toolbar {
    let isPanning = false;
    return new Toolbar(this.root, [
      { name: 'home', label: '全景', icon: 'home', use: () => this.stage.show(this.elements.bounds()) },
      {
        name: 'pan',
        label: '平移',
        icon: 'pan',
        use: () => {
          isPanning = !isPanning;
          this.stage.setPanning(isPanning);
          return isPanning;
        },
      },
      { name: 'measure', label: '测量', icon: 'measure', use: () => this.toggleMeasure() },
      { name: 'tree', label: '模型树', icon: 'tree', use: () => openMenu({ action: 'Tree' }) },
    ]);
  }

  private update(): void {
    this.marks.update();
    this.measure.update();
  }

  /**
   * Turning it on makes taps count and notifies the app, but the lines stay invisible until
   * showMeasureSVG is called. Turning it off throws away all distances.
   */
  private toggleMeasure(): boolean {
    this.measure.isActive = !this.measure.isActive;
    this.clearPick();
    if (this.measure.isActive) tellApp('showMeasureGuideView', 1);
    else this.endMeasure();
    return this.measure.isActive;
  }

  private endMeasure(): void {
    this.measure.clear();
    this.measure.show(false);
    this.card.hide();
  }

  showMeasureSVG(isShown: boolean): void {
    // A call that comes after measuring has ended would otherwise bring back the lines and the
    // card.
    if (!this.measure.isActive) return;
    this.measure.show(isShown);
    this.card.show({
      title: '测量距离',
      text: '依次点击两点',
      onClose: () => {
        this.measure.isActive = false;
        // The toolbar has to be told, because measuring ends here without its button being
        // pressed.
        this.toolbar.setOn('measure', false);
        this.endMeasure();
      },
    });
  }

  private hitNear(x: number, y: number): ReturnType<Elements['hit']> {
    const ray = this.stage.rayAt(x, y);
    // Gives the finger's reach as an angle at the eye: the one between the ray at x and the ray 8
    // pixels to its right.
    const near = this.elements.hitNear(ray, ray.direction.angleTo(this.stage.rayAt(x + REACH, y).direction));
    if (near) return near;
    for (const right of BESIDE) {
      for (const down of BESIDE) {
        const hit = this.elements.hit(this.stage.rayAt(x + right, y + down));
        if (hit) return hit;
      }
    }
    return undefined;
  }

  private tap = (x: number, y: number): void => {
    const hit = this.hitNear(x, y);
    // While measuring, a tap never picks or clears anything, even when it hits nothing.
    if (this.measure.isActive) {
      if (hit) this.measure.tap(hit, x, y);
      return;
    }
    if (!hit) return this.clearPick();
    const position = { ...this.stage.getView() };
    const { x: pointX, y: pointY, z } = hit.point;
    // Without processTouch the pick carries no coordinate, and so gets no pin.
    const positionCoordinate = globals.processTouch ? { x: pointX, y: pointY, z } : undefined;
    this.pick(hit.element, { position, positionCoordinate });
  };

  private approach = (x: number, y: number): void => {
    const hit = this.hitNear(x, y);
    // Cloned because expandByScalar changes the box it is called on. It adds 1 on each side, so a
    // box 2 wide is shown as one 4 wide.
    if (hit) this.stage.show(hit.box.clone().expandByScalar(1));
  };

  private pick(element: SceneElement, markerInfo: MarkerInfo): void {
    // Has to come first: leaving an area hides the card, which is filled for the element below.
    this.leaveArea();
    this.picked = { element, markerInfo };
    this.elements.pick(element.id);
    this.setPin(markerInfo.positionCoordinate);
    const floor = this.scene.floors.find(({ id }) => id === element.floorId)?.name ?? '';
    // Offline the properties themselves go to the attribute menu; otherwise only the element's id
    // does.
    const known = globals.env === 'offline' ? { properties: element.properties } : { elementId: element.id };
    this.card.show({
      title: element.name,
      text: `${floor} · ${element.category}`,
      onAttributes: () => openMenu({ action: 'Attribute', data: known }),
      onClose: () => this.clearPick(),
    });
    tellApp('onComponentsSelectionChanged', { elementId: element.id, fileId: element.fileId });
    this.stage.redraw();
  }

  private clearPick(): void {
    this.leaveArea();
    // An area has been left by now in either case, but without a pick the app is not told of an
    // empty selection.
    if (!this.picked) return;
    this.picked = undefined;
    this.elements.pick();
    this.setPin();
    this.card.hide();
    tellApp('onComponentsSelectionChanged', {});
    this.stage.redraw();
  }

  private setPin(point?: Point): void {
    this.removePin?.();
    // Without a point this becomes undefined, so the old pin is not taken away a second time.
    this.removePin = point && this.marks.add(make('i', 'pin'), point);
  }

  getSelectedComponent(): void {
    if (!this.picked) return tellApp('getPosition', '');
    const { element, markerInfo } = this.picked;
    const { id, name, category } = element;
    const data = { id, name, category };
    const pick: ElementPick = { env: globals.env ?? 'online', data, elementId: id, markerInfo };
    tellApp('getPosition', JSON.stringify(pick));
  }

  showSelectedComponent(json: string): void {
    const { elementId, markerInfo }: ElementPick = JSON.parse(json);
    const element = this.elements.find(String(elementId));
    if (!element) return;
    // Takes the same path as a tap, so the app hears of this selection too. Without markerInfo
    // there is no pin.
    this.pick(element, markerInfo ?? {});
    const view = markerInfo?.position as Partial<View> | undefined;
    const box = this.elements.boxOf(element.id);
    // A stored view counts only with both eye and target; otherwise the camera goes to the
    // element's box, with 2 to spare on each side.
    if (view?.eye && view.target) this.stage.setView(view as View);
    else if (box) this.stage.show(box.clone().expandByScalar(2));
  }

  filterByConditions(action: FilterAction, conditions: (FilterCondition & SceneCondition)[] = []): void {
    const { filters } = this;
    const floorNames = new Map(this.scene.floors.map(({ id, name }) => [id, name]));
    switch (action) {
      case 'FILTER_ACTION_HIDE_ALL':
        filters.parts = () => false;
        break;
      case 'FILTER_ACTION_SHOW_ALL_WITH_CONDITION':
        // The conditions name what to hide: a single levelName of 'F1' hides the elements of F1
        // and leaves the rest. An empty list hides nothing.
        filters.parts = element => !conditions.some(meets(element, floorNames.get(element.floorId)));
        break;
      case 'FILTER_ACTION_SHOW_BY_FILE_CONDITIONS':
        // Here the conditions name what to show, so an empty list hides everything. The choice of
        // parts stays as it was.
        filters.files = element => conditions.some(({ sceneId }) => sceneId === element.sceneId);
        break;
      default:
        // Leaves filters.files alone, so showing all parts does not bring back files that were
        // left out.
        filters.parts = () => true;
    }
    this.elements.filter(element => filters.files(element) && filters.parts(element));
    this.followFilter();
  }

  /** What was picked stays in sight, unless it is hidden itself. */
  private followFilter(): void {
    // Has to happen before the camera is considered: once the pick is cleared, the view may follow
    // what is still shown.
    if (this.picked && !this.elements.isShown(this.picked.element.id)) this.clearPick();
    const shown = this.elements.listShown();
    this.hiddenNote.say(describeHidden(this.scene.floors, this.scene.elements, shown), shown.length === 0);
    if (!this.picked && !this.areaMark.isShown) this.stage.follow(this.elements.bounds());
    this.stage.redraw();
  }

  setElementsColor(json: string): void {
    const { colorValue, elementIds }: { colorValue: string; elementIds: string[] } = JSON.parse(json);
    // An empty list resets the colours instead of painting nothing.
    if (elementIds.length === 0) this.elements.resetColors();
    else this.elements.setColors(colorValue, elementIds.map(String));
    this.stage.redraw();
  }

  loadCircleItems(json: string): void {
    this.dots.show(JSON.parse(json));
  }

  private findArea({ id, item, locateType }: AreaTarget): Area | undefined {
    // The id inside item wins over the outer one. Any locateType but 'room', a missing one
    // included, is looked up among the areas.
    const wanted = item?.id ?? id;
    const kind = locateType === 'room' ? 'rooms' : 'areas';
    return this.scene.floors.flatMap(floor => floor[kind]).find(area => area.id === wanted);
  }

  locateToArea(target: AreaTarget, isLocated = true): void {
    // The app knows that it has chosen another place.
    this.hideArea();
    // Must follow hideArea: clearPick calls leaveArea, which would send cancelClickRoom if the old
    // area were still marked.
    this.clearPick();
    const area = isLocated && this.findArea(target);
    if (!area) return;
    const box = toBox(area);
    this.areaMark.show(box);
    this.elements.setFaded(true);
    this.stage.show(box);
    this.showAreaCard(area, target.locateType);
  }

  private showAreaCard(area: Area, locateType: AreaTarget['locateType']): void {
    const data: AttributeSelection =
      globals.env === 'offline' ? { properties: area.properties } : { id: area.id, locateType };
    this.card.show({
      title: area.name,
      text: locateType === 'room' ? '房间' : '空间',
      onAttributes: () => openMenu({ action: 'Attribute', data }),
      onClose: () => this.leaveArea(),
    });
  }

  /** The app's tree must not go on marking a place that the user has left here. */
  private leaveArea(): void {
    if (!this.areaMark.isShown) return;
    this.hideArea();
    tellApp('cancelClickRoom');
  }

  /**
   * The silent half of leaveArea: it clears mark, fading and card without telling the app, for
   * when the app itself asked for the change.
   */
  private hideArea(): void {
    if (!this.areaMark.isShown) return;
    this.areaMark.hide();
    this.elements.setFaded(false);
    this.card.hide();
    this.stage.redraw();
  }

  showModelDrawing(name: string, viewId: number): void {
    tellApp('showModelDrawing', JSON.stringify({ viewToken: globals.viewToken ?? '', name, viewId }));
  }

  loadMarkup(markup?: { position?: Partial<View> }): void {
    const view = markup?.position;
    // Jumps there without a flight. A markup with only one of eye and target changes nothing.
    if (view?.eye && view.target) this.stage.setView(view as View, true);
  }

  configMoreMenu(setting?: Record<string, unknown>): void {
    this.toolbar.configure(setting);
  }

  dispose(): void {
    this.elements.dispose();
    // Cancels the waiting frame, so update is not called for a view that is gone.
    this.stage.dispose();
    this.root.replaceChildren();
  }
}
