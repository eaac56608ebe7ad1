/*
 * Draws a Leaflet map with a pin for each school that has coordinates, and fits the view to the
 * pins. The map is made once, after the first render, while an effect makes the pins anew whenever
 * `orgs` changes. Either may come first: the pins live in a feature group that exists before the
 * map, and `showAll` leaves the view alone while `map` is null. A resize observer fits the view
 * again when the container changes its size.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import * as leaflet from 'leaflet';
import { plainText } from '#app/auth/org-search/plain-text';
import type { ViruGroupOrg } from '#app/core/net/endpoints/tournament/viru-records';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { environment } from '#env';

/**
 * `Number.isFinite` converts nothing, so null, undefined and a text such as '51.5' give false. A
 * coordinate of 0 counts.
 */
export const hasCoordinates = ({ lat, lng }: ViruGroupOrg): boolean => Number.isFinite(lat) && Number.isFinite(lng);

/** The zoom for a group whose schools are all in one place. People can zoom in further, up to 18. */
const PLACE_ZOOM = 13;
/**
 * The anchor is the point of the icon that stands on the coordinates: the middle of its 36 pixels
 * across, and 33 pixels down, near the lower edge.
 */
const pin = leaflet.divIcon({
  className: 'pin material-symbols icon-solid',
  html: 'location_on',
  iconSize: [36, 36],
  iconAnchor: [18, 33],
});

/** Shows each school of a group on a map. At least one school must have coordinates. */
@Component({
  selector: 'qlv-viru-group-map',
  imports: [DvIconButtonComponent, TranslatePipe],
  template: `
    <div #ground class="ground" role="application" [attr.aria-label]="'viruGroups.map' | translate"></div>
    <div class="zoom">
      <dv-icon-button fontIcon="add" [ariaLabel]="'viruGroups.zoomIn' | translate" (onClick)="map()?.zoomIn()" />
      <dv-icon-button fontIcon="remove" [ariaLabel]="'viruGroups.zoomOut' | translate" (onClick)="map()?.zoomOut()" />
    </div>
    <small>{{ source.attribution }}</small>
  `,
  styleUrls: ['../../../../node_modules/leaflet/dist/leaflet.css', './viru-group-map.component.scss'],
  encapsulation: ViewEncapsulation.None,
})
export class ViruGroupMapComponent {
  readonly orgs = input.required<readonly ViruGroupOrg[]>();

  protected readonly source = environment.map;
  protected readonly map = signal<leaflet.Map | null>(null);
  private readonly ground = viewChild.required<ElementRef<HTMLElement>>('ground');
  private readonly pins = leaflet.featureGroup();

  constructor() {
    const resize = new ResizeObserver(() => this.showAll());
    afterNextRender(() => {
      const map = leaflet.map(this.ground().nativeElement, {
        attributionControl: false,
        zoomControl: false,
        scrollWheelZoom: false,
        // One finger scrolls the page; two fingers move and zoom the map.
        dragging: !leaflet.Browser.mobile,
        keyboardPanDelta: 64,
        minZoom: 1,
        maxZoom: 18,
        layers: [leaflet.tileLayer(`${this.source.tiles}{z}/{x}/{y}.png`), this.pins],
      });
      this.map.set(map);
      // The observer also reports the size that it finds at the start, not only later changes, so
      // a container with a size gets its view fitted without a resize.
      resize.observe(map.getContainer());
    });
    effect(() => {
      // Without this the old pins would stay beside the new ones. A marker has no element until it
      // is on the map, which may be after this loop, so its role is set on the `add` event.
      this.pins.clearLayers();
      for (const { name, lat, lng } of this.orgs().filter(hasCoordinates))
        leaflet
          .marker([lat, lng], { icon: pin, title: plainText(name), interactive: false, keyboard: false })
          .on('add', ({ target }) => (target as leaflet.Marker).getElement()?.setAttribute('role', 'img'))
          .addTo(this.pins);
      // `showAll` reads the `map` signal, so the effect depends on it too and runs once more when
      // the map has been made.
      this.showAll();
    });
    inject(DestroyRef).onDestroy(() => {
      // The observer stops first, so that no resize reaches a map that was removed. The map is
      // still null if the component goes before its first render.
      resize.disconnect();
      this.map()?.remove();
    });
  }

  private showAll(): void {
    // An empty group of pins has bounds without corners, and the comparison below needs both.
    const bounds = this.pins.getBounds();
    // Schools in one place give two equal corners. Fitting such bounds would zoom in as far as the
    // map allows, to 18, so the zoom is held at 13.
    const onePlace = bounds.getNorthEast().equals(bounds.getSouthWest());
    // Leaflet remembers the size of its container and works out the zoom from it, so the size is
    // renewed before the bounds are fitted.
    this.map()
      ?.invalidateSize({ animate: false })
      .fitBounds(bounds, { animate: false, padding: [48, 48], ...(onePlace && { maxZoom: PLACE_ZOOM }) });
  }
}
