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
 * Error message for in-memory stores whose download has failed. Repeats the download immediately, and again
 * when the user taps the button. Shows nothing if the stores are complete. Place it above a form if the form
 * is usable without the stores, but some of its drop-down lists would be empty.
 */
@Component({
  selector: 'app-unread',
  template: `
    @if (isDownloading()) {
      <p class="card empty" role="status">Descargando datos…</p>
    } @else if (!isDownloaded()) {
      <app-retry class="card empty" (retryWanted)="download()">{{ errorText() }}</app-retry>
    }
  `,
  styles: ':host { display: block } :host(:empty) { display: none }',
  imports: [RetryComponent],
})
export class DownloadErrorComponent {
  readonly stores = input.required<StoreName[]>();

  private readonly downloads = inject(DownloadsService);
  protected readonly isDownloaded = computed(() => this.downloads.isComplete(...this.stores()));
  protected readonly errorText = computed(() =>
    failedDownloadMessage(this.downloads.missing(...this.stores())),
  );
  protected readonly isDownloading = signal(false);

  constructor() {
    effect(() => {
      this.stores();
      if (!this.isDownloaded()) untracked(() => void this.download());
    });
  }

  protected async download(): Promise<void> {
    this.isDownloading.set(true);
    await this.downloads.retry(...this.stores());
    this.isDownloading.set(false);
  }
}

/**
 * Shows an element only if the given in-memory stores were downloaded: `<section *whenRead="['contacts']">`.
 * Otherwise, the user sees an error message instead, with a button to try again. Place buttons that add
 * records inside this element, so that they are hidden, too.
 */
@Directive({ selector: '[whenRead]' })
export class WhenReadDirective {
  readonly whenRead = input.required<StoreName[]>();

  private readonly downloads = inject(DownloadsService);
  private readonly isDownloaded = computed(() => this.downloads.isComplete(...this.whenRead()));

  constructor() {
    const container = inject(ViewContainerRef);
    const content = inject<TemplateRef<unknown>>(TemplateRef);
    effect(() => {
      const isDownloaded = this.isDownloaded();
      untracked(() => {
        container.clear();
        if (isDownloaded) container.createEmbeddedView(content);
        else
          container.createComponent(DownloadErrorComponent, {
            bindings: [inputBinding('stores', this.whenRead)],
          });
      });
    });
  }
}
