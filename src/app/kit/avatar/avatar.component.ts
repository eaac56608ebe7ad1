import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  numberAttribute,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { VorlspeedService } from '#app/kit/pipes/vorlspeed.service';
import { VorlstatusPipe } from '#app/kit/pipes/vorlstatus.pipe';
import { type AvatarLayer, backgroundDepth, layersOf, pictureSize } from './avatar-layers';
import { LayerPicturesService } from './layer-pictures.service';
import { defaultAvatar, type Prop, PropCatalogueService } from './prop-catalogue.service';
import { drawStatsCard, statsCardHeight, statsHeaderHeight } from './stats-card';

/** Whose figures the stats card shows. */
interface AvatarUser {
  coins?: number | null;
  total_coins?: number | null;
  /** Seconds for a question. */
  average_time?: number | string | null;
  vorl_status?: string | null;
  vorlname?: string | null;
}

type ArrivedLayer = AvatarLayer & { picture: HTMLImageElement };

/** Milliseconds to wait for missing layers once the first one has arrived. */
const onloadTimeout = 5000;
/** Pixels that the frame takes off width and height. */
const borderAllowance = 4;

/** Draws an avatar from the pictures of what it wears. */
@Component({
  selector: 'qlv-avatar',
  template: `
    <canvas
      #canvas
      [class.framed]="border() && bg()"
      [class.blank]="isBlank()"
      [class.fading]="fadeIn()"
      [class.complete]="canvasLoaded"
      [style.pointer-events]="pointerEvent()"
      [hidden]="still()"
    ></canvas>
    @if (still(); as picture) {
      <img [src]="picture" alt="" />
    }
  `,
  styles: `
    :host {
      display: inline-block;
      flex: none;
    }
    canvas,
    img {
      display: block;
      max-inline-size: none;
    }
    .framed {
      border: 2px solid #fff;
      border-radius: 2px;
    }
    // The shadow of a head and shoulders.
    .blank {
      --shade: color-mix(in srgb, currentcolor 14%, transparent);

      background:
        radial-gradient(18% 18% at 50% 38%, var(--shade) 97%, transparent),
        radial-gradient(34% 38% at 50% 100%, var(--shade) 98%, transparent),
        color-mix(in srgb, currentcolor 7%, transparent);
    }
    .fading {
      opacity: 0;
      transition: opacity 0.3s;
    }
    .complete {
      opacity: 1;
    }
  `,
  providers: [CoinsPipe, VorlstatusPipe],
  host: {
    role: 'img',
    '[attr.aria-label]': 'user()?.vorlname || null',
    '[attr.aria-hidden]': 'user()?.vorlname ? null : true',
    '[style.inline-size.px]': 'drawnWidth()',
    '[style.block-size.px]': 'drawnHeight()',
  },
})
export class AvatarComponent {
  private readonly store = inject(AppStore);
  private readonly catalogue = inject(PropCatalogueService);
  private readonly pictures = inject(LayerPicturesService);
  private readonly translate = inject(TranslateService);
  private readonly coins = inject(CoinsPipe);
  private readonly status = inject(VorlstatusPipe);
  private readonly speed = inject(VorlspeedService);

  /** Image name of the avatar: "avatar_", the worn items joined by "-", ".png". */
  readonly url = input<string | null>();
  /** Pixels, as are all lengths here. */
  readonly size = input<number | undefined, unknown>(undefined, { transform: numberAttribute });
  readonly width = input<number | undefined, unknown>(undefined, { transform: numberAttribute });
  readonly height = input<number | undefined, unknown>(undefined, { transform: numberAttribute });
  /** Draws the avatar's background and foreground, too. */
  readonly bg = input(true);
  /** Height left free above the avatar, as the changing room needs it. */
  readonly bgOffset = input(0);
  readonly border = input(true);
  /** Draws the user's name and figures around the avatar. No screen shows them yet. */
  readonly showStats = input(false);
  readonly user = input<AvatarUser | null>();
  /** Draws anew only for another avatar, and shows the old one until the new one is complete. */
  readonly quickChange = input(false);
  readonly fadeIn = input(false);
  /** Shows the finished drawing as an image: browsers halt for a moment where they move dozens of canvases about. */
  readonly asImage = input(false);
  /** Leaves out everything but posters. */
  readonly hideAvatar = input(false);
  /** What can be worn; by default the whole catalogue. */
  readonly props = input<readonly Prop[] | null>();
  /** Value of the style `pointer-events`. */
  readonly pointerEvent = input<string>();

  // Screens may pass these too; they change nothing.
  readonly fileName = input<string>();
  readonly download = input<unknown>();
  readonly forceDownload = input<unknown>();

  /** Address of the background's picture. */
  readonly bgUrl = output<string>();
  readonly onload = output<void>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly loaded = signal(false);
  protected readonly isBlank = signal(false);
  /** The finished drawing, where it is shown as an image. */
  protected readonly still = signal('');
  /** Number of the latest drawing: an earlier one that is still waiting for pictures is given up. */
  private drawing = 0;
  /** Width and height that the canvas has been given, as "120 120". */
  private prepared = '';

  private readonly pictureSize = computed(() =>
    pictureSize(this.width() || this.size() || this.height() || Infinity, this.size()),
  );
  protected readonly drawnWidth = computed(() => this.width() || this.size() || this.height() || this.pictureSize());
  protected readonly drawnHeight = computed(() => this.height() || this.size() || this.width() || this.pictureSize());

  constructor() {
    effect((onCleanup) => {
      const drawing = ++this.drawing;
      onCleanup(() => this.drawing++);
      const url = this.url();
      // In quick mode a change of anything but the avatar draws nothing.
      const look = this.quickChange() ? untracked(() => this.look()) : this.look();
      // Nothing that is read while drawing repeats it: going offline is no reason to draw again what is there.
      void untracked(() => this.draw(url, look, () => drawing === this.drawing));
    });
  }

  /** Whether everything is drawn. */
  get canvasLoaded(): boolean {
    return this.loaded();
  }

  getCanvas(): HTMLCanvasElement {
    return this.canvas().nativeElement;
  }

  /** Reads every input that a drawing depends on, so that it is repeated when one changes. */
  private look() {
    return {
      quick: this.quickChange(),
      width: this.drawnWidth(),
      height: this.drawnHeight(),
      size: this.pictureSize(),
      bg: this.bg(),
      offset: this.bgOffset(),
      stats: this.showStats(),
      user: this.user(),
      postersOnly: this.hideAvatar(),
      props: this.props(),
    };
  }

  private async draw(
    url: string | null | undefined,
    look: ReturnType<AvatarComponent['look']>,
    current: () => boolean,
  ): Promise<void> {
    const top = look.stats ? statsHeaderHeight : 0;
    const context = this.prepare(look);
    if (!url || !context) return;
    const props = look.props ?? (await this.catalogue.allProps().catch(() => this.catalogue.lastKnown()));
    if (!props?.length || !current()) return;

    const own = layersOf(url, props, look.bg);
    const layers = own.length || look.quick ? own : layersOf(defaultAvatar, props, look.bg);
    if (!layers.length) return;
    this.loaded.set(false);

    const arrived: ArrivedLayer[] = [];
    const paint = () => {
      context.clearRect(0, top, look.width, look.height + look.offset);
      // What isn't on the device doesn't come without a connection: a silhouette is better than somebody half dressed.
      if (this.store.offline && arrived.length < layers.length && !look.quick && !look.stats) {
        this.isBlank.set(true);
        this.loaded.set(true);
        return this.onload.emit();
      }
      // Outlines fray when a picture is made much smaller the quick way.
      context.imageSmoothingQuality = 'high';
      arrived.sort((one, other) => one.depth - other.depth);
      if (arrived[0]?.depth === backgroundDepth) this.bgUrl.emit(arrived[0].picture.src);
      for (const layer of arrived) this.paintLayer(context, layer, look, top);
      if (arrived.length) this.isBlank.set(false);
      if (this.asImage()) this.still.set(this.getCanvas().toDataURL());
      this.loaded.set(true);
      this.onload.emit();
    };

    if (look.stats && look.user) this.paintStats(context, look.user, look);
    let settled = 0;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let painted = false;
    const finish = () => {
      clearTimeout(timer);
      painted = true;
      // Painting waits for a task of its own: amid a change of the page, the browser would lay that out twice.
      setTimeout(() => {
        if (current()) paint();
      });
    };
    const ownAvatar = !!this.store.user && url === this.store.user.gameAvatar;
    for (const layer of layers) {
      this.pictures
        .load(look.size, layer.file, ownAvatar)
        .then((picture) => {
          arrived.push({ ...layer, picture });
          // Layers that are missing after a while are left out; one that comes later is still drawn then.
          timer ??= setTimeout(finish, onloadTimeout);
        })
        .catch((error: unknown) => console.warn('Avatar layer missing', error))
        .finally(() => {
          settled++;
          if (settled === layers.length || painted) finish();
        });
    }
  }

  /** Gives the canvas its size, once for each size. Until the avatar is there, a silhouette shows. */
  private prepare({ width, height, offset, stats, quick }: ReturnType<AvatarComponent['look']>) {
    const canvas = this.getCanvas();
    // This option keeps the canvas out of the graphics memory, where it would take long to make and to clear.
    const context = canvas.getContext('2d', { willReadFrequently: true });
    const size = `${width} ${height}`;
    if (this.prepared === size || !context) return context;
    this.prepared = size;
    const allowance = untracked(this.border) ? borderAllowance : 0;
    canvas.width = width - allowance;
    canvas.height = height + offset - allowance + (stats ? statsCardHeight : 0);
    this.isBlank.set(!quick && !stats);
    return context;
  }

  private paintLayer(
    context: CanvasRenderingContext2D,
    { picture, mainCategory, subCategory }: ArrivedLayer,
    { width, height, offset, postersOnly }: ReturnType<AvatarComponent['look']>,
    top: number,
  ): void {
    const poster = mainCategory === 'Poster';
    if (postersOnly) {
      if (poster) context.drawImage(picture, 0, top, width, height);
    } else if (subCategory === 'Background') {
      // With room above the avatar, it hangs there like a picture.
      if (offset > 0) context.drawImage(picture, 0.1 * width, top, 0.8 * width, 0.8 * height);
      else context.drawImage(picture, 0, top, width, height);
    } else {
      context.save();
      if (poster && offset > 0) {
        context.beginPath();
        context.roundRect(0, top + offset, width, height, 20);
        context.clip();
      }
      context.drawImage(picture, 0, top + offset, width, height);
      context.restore();
    }
  }

  private paintStats(
    context: CanvasRenderingContext2D,
    user: AvatarUser,
    { width, height }: ReturnType<AvatarComponent['look']>,
  ): void {
    const status = this.status.transform(user.average_time, null, user.vorl_status ?? null);
    const text = (key: string, params?: object): string => this.translate.instant(`COMMON.${key}`, params);
    drawStatsCard(context, width, height, {
      name: (user.vorlname ?? '').toUpperCase(),
      status: text('speedStatuses', { status }),
      speed: `${this.speed.transform(user.average_time)} ${text('s/q')}`,
      speedLabel: text('studioSpeed'),
      coins: this.coins.transform(user.coins),
      total: `${text('lifeTimecoins')} ${this.coins.transform(user.total_coins)}`,
    });
  }
}
