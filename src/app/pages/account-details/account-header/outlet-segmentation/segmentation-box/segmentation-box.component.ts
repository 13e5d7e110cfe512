import { Component, input, output } from '@angular/core';

/**
 * Value of the segmentation, such as the channel, with its caption and a button to change it. If there is a
 * document about the value, a tap on the value opens it.
 */
@Component({
  selector: 'app-segmentation-box',
  template: `
    @if (hasDocument() && value()) {
      <button type="button" (click)="documentWanted.emit()">
        <b
          ><span>{{ value() }}</span></b
        >
        <small>{{ caption() }}</small>
      </button>
    } @else {
      <div>
        <b>{{ value() }}</b>
        <small>{{ caption() }}</small>
      </div>
    }
    <ng-content />
  `,
  styleUrl: 'segmentation-box.component.css',
})
export class SegmentationBoxComponent {
  readonly caption = input.required<string>();
  readonly value = input.required<string>();
  readonly hasDocument = input(false);
  readonly documentWanted = output<void>();
}
