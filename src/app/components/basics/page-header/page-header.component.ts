import { Component, EventEmitter, input, Output } from '@angular/core';
import { IonHeader, IonTitle, IonToolbar } from '@ionic/angular';
import { flechaAtrasBlanca } from '../../../constants/pictures';
import { IconButtonComponent } from '../icon-button.component';

/**
 * Header of a page, with a title and a code next to the title. It has a back button if the page listens to
 * `(back)`. Pages can add buttons with `slot="end"`, and a search field if the header has no title.
 */
@Component({
  selector: 'app-page-header',
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar>
        @if (back.observed) {
          @if (backText()) {
            <button type="button" slot="start" class="back" (click)="back.emit()">
              <img [src]="flechaAtrasBlanca" width="22" height="22" alt="" />
              {{ backText() }}
            </button>
          } @else {
            <button
              slot="start"
              aria-label="Volver"
              [icon]="flechaAtrasBlanca"
              (click)="back.emit()"
            ></button>
          }
        }
        @if (title()) {
          <ion-title>
            <div>
              <span>{{ title() }}</span>
              @if (code()) {
                <small>{{ code() }}</small>
              }
              @if (count() !== undefined) {
                <b>{{ count() }}</b>
              }
            </div>
          </ion-title>
        }
        <ng-content />
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    /* Removes this component's own box, so that its content is laid out like a direct child of the page. */
    :host {
      display: contents;
    }

    ion-title {
      font-size: var(--text-title);
      font-weight: 700;
    }

    .back {
      display: flex;
      min-height: var(--field-height);
      padding: 0 12px 0 9px;
      align-items: center;
      border-radius: 20px;
      font-weight: 600;
      gap: 9px;
    }

    /* Shortens long titles, so that the code next to them stays visible. */
    div {
      display: flex;
      align-items: baseline;
      gap: 12px;
    }

    span {
      overflow: hidden;
      text-overflow: ellipsis;
    }

    small {
      font-size: var(--text-large);
      font-weight: 400;
    }

    b {
      min-width: 24px;
      padding: 0 7px;
      border-radius: 12px;
      align-self: center;
      background: var(--red);
      font-size: var(--text);
      line-height: 24px;
      text-align: center;
    }
  `,
  imports: [IconButtonComponent, IonHeader, IonTitle, IonToolbar],
})
export class PageHeaderComponent {
  readonly title = input('');
  readonly code = input('');
  /** Number next to the title on a red background, such as the number of unanswered alerts. */
  readonly count = input<number>();
  /** Text of the back button, such as the name of the previous page. */
  readonly backText = input('');
  /**
   * Emits when the user taps the back button. An `EventEmitter`, because an `output` can't tell the template
   * whether the page listens to it.
   */
  @Output() readonly back = new EventEmitter<void>();

  protected readonly flechaAtrasBlanca = flechaAtrasBlanca;
}
