import {
  Component,
  computed,
  Directive,
  effect,
  inject,
  input,
  inputBinding,
  signal,
  TemplateRef,
  untracked,
  ViewContainerRef,
} from '@angular/core';
import type { StoreName } from '../../constants/store-names';
import { DownloadsService, failedDownloadMessage } from '../../services/org/downloads.service';
import { RetryComponent } from './retry.component';

/**
 * Error message for stores that could not be downloaded. Retries immediately, and again when the user taps
 * its button. Shows nothing if the stores are available, so it can also be placed next to content that only
 * lacks labels or options.
 */
@Component({
  selector: 'app-unread',
  template: `
    @if (isReading()) {
      <p class="card empty" role="status">Descargando datos…</p>
    } @else if (!isRead()) {
      <app-retry class="card empty" (retryWanted)="read()">{{ text() }}</app-retry>
    }
  `,
  styles: ':host { display: block } :host(:empty) { display: none }',
  imports: [RetryComponent],
})
export class DownloadErrorComponent {
  readonly stores = input.required<StoreName[]>();

  private readonly downloads = inject(DownloadsService);
  protected readonly isRead = computed(() => this.downloads.isRead(...this.stores()));
  protected readonly text = computed(() =>
    failedDownloadMessage(this.downloads.missing(...this.stores())),
  );
  protected readonly isReading = signal(false);

  constructor() {
    effect(() => {
      this.stores();
      if (!this.isRead()) untracked(() => void this.read());
    });
  }

  protected async read(): Promise<void> {
    this.isReading.set(true);
    await this.downloads.read(...this.stores());
    this.isReading.set(false);
  }
}

/**
 * Shows an element only if these stores were downloaded: `<section *whenRead="['contacts']">`. Otherwise, the
 * user sees an error message in its place and can try again. Also put buttons that add records inside the
 * element.
 */
@Directive({ selector: '[whenRead]' })
export class WhenReadDirective {
  readonly whenRead = input.required<StoreName[]>();

  private readonly downloads = inject(DownloadsService);
  private readonly isRead = computed(() => this.downloads.isRead(...this.whenRead()));

  constructor() {
    const place = inject(ViewContainerRef);
    const content = inject<TemplateRef<unknown>>(TemplateRef);
    effect(() => {
      const isRead = this.isRead();
      untracked(() => {
        place.clear();
        if (isRead) place.createEmbeddedView(content);
        else
          place.createComponent(DownloadErrorComponent, {
            bindings: [inputBinding('stores', this.whenRead)],
          });
      });
    });
  }
}
