import { Component, computed, DestroyRef, ElementRef, inject, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { plainText } from '#app/auth/org-search/plain-text';
import type { ViruGroupOrg } from '#app/core/net/endpoints/tournament/viru-records';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { environment } from '#env';
import { fit, place, project, type Size, tilesOf, worldPx, ZOOM } from './map-view';

export const hasCoordinates = ({ lat, lng }: ViruGroupOrg): boolean => Number.isFinite(lat) && Number.isFinite(lng);

const KEY_STEP_PX = 64;
const arrows: Partial<Record<string, [x: number, y: number]>> = {
  ArrowLeft: [1, 0],
  ArrowRight: [-1, 0],
  ArrowUp: [0, 1],
  ArrowDown: [0, -1],
};

/** A marker for each school on a map that can be dragged and zoomed. At least one school has coordinates. */
@Component({
  selector: 'qlv-viru-group-map',
  imports: [DvIconButtonComponent, DvIconComponent, TranslatePipe],
  template: `
    <div
      #ground
      class="ground"
      role="application"
      tabindex="0"
      [attr.aria-label]="'viruGroups.map' | translate"
      (pointerdown)="ground.setPointerCapture($event.pointerId); grip = $event"
      (pointermove)="drag($event)"
      (lostpointercapture)="grip = null"
      (keydown)="step($event)"
    >
      @for (tile of tiles(); track tile.key) {
        <img
          alt=""
          draggable="false"
          [src]="source.tiles + tile.path"
          [style.left.px]="tile.left"
          [style.top.px]="tile.top"
        />
      }
      @for (marker of markers(); track marker.id) {
        <span class="marker" role="img" [title]="marker.name" [style.left.px]="marker.left" [style.top.px]="marker.top">
          <dv-icon fontIcon="location_on" [isSolid]="true" [size]="36" />
        </span>
      }
    </div>
    <div class="zoom">
      <dv-icon-button fontIcon="add" [ariaLabel]="'viruGroups.zoomIn' | translate" (onClick)="zoom(1)" />
      <dv-icon-button fontIcon="remove" [ariaLabel]="'viruGroups.zoomOut' | translate" (onClick)="zoom(-1)" />
    </div>
    <small>{{ source.attribution }}</small>
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      block-size: 21.5rem;
      overflow: clip;
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
    }
    .ground {
      block-size: 100%;
      outline-offset: -3px;
      cursor: grab;
      touch-action: pan-y;
      user-select: none;
      position: relative;
    }
    img,
    .marker,
    .zoom,
    small {
      position: absolute;
    }
    img {
      inline-size: 256px;
      max-inline-size: none;
      block-size: 256px;
    }
    .marker {
      display: flex;
      color: var(--mat-sys-primary);
      translate: -50% -92%;
    }
    .zoom {
      inset-block-start: var(--space-2);
      inset-inline-start: var(--space-2);
      display: grid;
      border-radius: var(--radius-md);
      background: var(--surface);
      box-shadow: var(--shadow-1);
    }
    small {
      inset-block-end: 0;
      inset-inline-end: 0;
      padding-inline: var(--space-2);
      background: var(--surface);
    }
  `,
})
export class ViruGroupMapComponent {
  readonly orgs = input.required<readonly ViruGroupOrg[]>();

  protected readonly source = environment.map;
  /** Where the pointer that drags the map was last. */
  protected grip: PointerEvent | null = null;

  private readonly size = signal<Size>({ width: 0, height: 0 });
  private readonly schools = computed(() =>
    this.orgs()
      .filter(hasCoordinates)
      .map((org) => ({ id: org.id, name: plainText(org.name), ...project(org) })),
  );
  private readonly view = linkedSignal(() => fit(this.schools(), this.size()));
  protected readonly tiles = computed(() => (this.size().width ? tilesOf(this.view(), this.size()) : []));
  protected readonly markers = computed(() =>
    this.schools().map((school) => ({ ...school, ...place(school, this.view(), this.size()) })),
  );

  constructor() {
    const observer = new ResizeObserver(([{ contentRect }]) => this.size.set(contentRect));
    observer.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected zoom(by: number): void {
    this.view.update(({ centre, zoom }) => ({ centre, zoom: Math.max(ZOOM.min, Math.min(ZOOM.max, zoom + by)) }));
  }

  protected drag(event: PointerEvent): void {
    if (this.grip?.pointerId !== event.pointerId) return;
    this.shift(event.clientX - this.grip.clientX, event.clientY - this.grip.clientY);
    this.grip = event;
  }

  protected step(event: KeyboardEvent): void {
    const way = arrows[event.key];
    if (!way) return;
    event.preventDefault();
    this.shift(way[0] * KEY_STEP_PX, way[1] * KEY_STEP_PX);
  }

  private shift(right: number, down: number): void {
    this.view.update(({ centre: { x, y }, zoom }) => ({
      zoom,
      centre: { x: x - right / worldPx(zoom), y: Math.max(0, Math.min(1, y - down / worldPx(zoom))) },
    }));
  }
}
