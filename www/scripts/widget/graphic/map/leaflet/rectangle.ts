/*
 * Shows an area as a rectangle with draggable handles, held in one layer group that can pass from
 * map to map. Each grip has two functions: one places its handle on an area, the other makes a new
 * area of a drag. Every later change goes through `show`, which stores the area and lines up shape
 * and handles; a drag calls `onChange` as well.
 */
import { T } from '@classic/shell/labels';
import { DivIcon, LayerGroup, Marker, Rectangle as Shape, SVG, type LatLng } from 'leaflet';
import { middleOf, type Area, type Position } from '@classic/widget/graphic/map/geography';
import type { Rectangle, ServiceMap } from '@classic/widget/graphic/map/map-service';
import { toArea, toBounds } from './bounds';
import { LeafletServiceMap } from './map';

/** Where a handle sits, and what dragging it there makes of the area. */
interface Grip {
  kind: 'move' | 'nesw' | 'nwse';
  at(area: Area): Position;
  drag(area: Area, to: LatLng): Area;
}

/**
 * North-east and south-west share a diagonal: for south and west both comparisons are false, so
 * they are equal and give 'nesw'.
 */
const corner = (side: 'north' | 'south', end: 'east' | 'west'): Grip => ({
  kind: (side === 'north') === (end === 'east') ? 'nesw' : 'nwse',
  at: (area) => ({ lat: area[side], lng: area[end] }),
  drag: (area, { lat, lng }) => ({ ...area, [side]: lat, [end]: lng }),
});

/** In the middle of an area lies what it was made around: a handle there would cover it. */
const topOf = (area: Area): Position => ({ lat: area.north, lng: middleOf(area).lng });

const GRIPS: Grip[] = [
  corner('north', 'east'),
  corner('north', 'west'),
  corner('south', 'east'),
  corner('south', 'west'),
  {
    kind: 'move',
    at: topOf,
    // Opposite edges shift alike, so the size stays: an area from 4 to 10 north, dragged by its
    // top to 12, goes from 6 to 12.
    drag(area, to) {
      const top = topOf(area);
      const [up, right] = [to.lat - top.lat, to.lng - top.lng];
      return {
        north: area.north + up,
        south: area.south + up,
        east: area.east + right,
        west: area.west + right,
      };
    },
  },
];

/** An area with a handle at each corner, and one on its upper edge that moves it. The keyboard has the area's form. */
export class AreaRectangle implements Rectangle {
  private readonly shape: Shape;
  private readonly handles = new Map<Marker, Grip>();
  private readonly group: LayerGroup;

  constructor(
    private area: Area,
    private readonly onChange: (area: Area) => void,
  ) {
    this.shape = new Shape(toBounds(area), { className: 'gis-map__area', interactive: false });
    this.group = new LayerGroup([this.shape]);
    for (const grip of GRIPS) this.handles.set(this.createHandle(grip), grip);
  }

  getBounds(): Area {
    return this.area;
  }

  setBounds(area: Area): void {
    this.show(area);
  }

  setEditable(editable: boolean, fillOpacity: number): void {
    this.shape.setStyle({ fillOpacity });
    for (const handle of this.handles.keys()) {
      if (editable) this.group.addLayer(handle);
      else this.group.removeLayer(handle);
    }
  }

  showOn(map: ServiceMap | undefined): void {
    const target = map instanceof LeafletServiceMap ? map.leaflet : undefined;
    // A second call for the same map must not take the group off and put it back.
    if (target?.hasLayer(this.group)) return;
    this.group.remove();
    this.shape.options.renderer?.remove();
    if (!target) return;
    this.shape.options.renderer = new SVG();
    this.group.addTo(target);
  }

  private createHandle(grip: Grip): Marker {
    const handle = new Marker(grip.at(this.area), {
      icon: new DivIcon({ className: `gis-map__handle gis-map__handle--${grip.kind}`, iconSize: [24, 24] }),
      title: T(grip.kind === 'move' ? 'geo_move_area' : 'geo_resize_area'),
      draggable: true,
      keyboard: false,
      zIndexOffset: 1000,
    });
    // Each step starts from the area as the drag began. If a north corner of 4 to 10 is pulled to
    // 2, the area is 2 to 4; at 1 it must become 1 to 4, but going on from the turned area would
    // move the wrong edge.
    let before = this.area;
    return handle.on({
      dragstart: () => (before = this.area),
      drag: () => {
        // A corner that is dragged past the opposite one turns the area over.
        this.show(toArea(toBounds(grip.drag(before, handle.getLatLng()))), handle);
        this.onChange(this.area);
      },
      dragend: () => this.show(this.area),
    });
  }

  private show(area: Area, held?: Marker): void {
    this.area = area;
    this.shape.setBounds(toBounds(area));
    // The held handle stays where the pointer has it; `dragend` calls without one and puts it in
    // its place too.
    for (const [handle, grip] of this.handles) if (handle !== held) handle.setLatLng(grip.at(area));
  }
}
